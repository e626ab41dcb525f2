#pragma once

#include "core/managers/UIManager.h"

namespace Event {
struct ServerChange {};  // another server was chosen, or a new list has arrived
struct RestartGame {};   // new content was installed
}

// The man and the woman whom a new player chooses from: paths without file endings.
inline constexpr const char *manSkeleton = "ui/login/nanzhu", *womanSkeleton = "ui/login/velka_nvzhu";

// The loading screen shows its bar and waits for LoadingUI::start(). With `isDoor` nothing is loaded: a gate closes,
// `callBack` is called behind it, and the gate opens again.
struct Loading {
    bool isDoor = false;
    Call<void()> callBack;
};

struct UpdateSteps {
    bool webUpdate = false;   // ask the web service for the update address
    bool update = false;      // check the version, and update if needed
    Call<void()> onUpToDate;  // called if there is nothing to update
    bool isSample = false;    // only shows what a running update looks like
};

SCREEN(UpdateUI, UpdateSteps);
enum class TitleVisit { first, again };  // since the program started
SCREEN(LoginUI, TitleVisit);
SCREEN(AccountLoginUI);
SCREEN(ServerUI);
SCREEN(CreatePlayerUI);
SCREEN(LoadingUI, Loading);
