#pragma once
// What a player sees before the world.

#include "core/managers/UIManager.h"

namespace Event {
struct ServerChange {};  // another server was chosen, or the list is new
struct RestartGame {};   // new content is in place
}

// The two that a new player chooses from: their files, without the endings.
inline constexpr const char *manSkeleton = "ui/login/nanzhu", *womanSkeleton = "ui/login/velka_nvzhu";

// The loading screen shows its bar and waits for LoadingUI::start(). With `isDoor` nothing is loaded: a gate falls
// shut, `callBack` is called behind it, and the gate opens again.
struct Loading {
    bool isDoor = false;
    Call<void()> callBack;
};

// What the update screen is to do.
struct UpdateSteps {
    bool webUpdate = false;  // ask the web service for the update address
    bool update = false;     // check the version, and update where it differs
    Call<void()> finished;   // there was nothing to update
    bool isSample = false;   // none of this: it only shows what a running update looks like
};

SCREEN(UpdateUI, UpdateSteps);
SCREEN(LoginUI, bool isBack);  // the title; isBack: the player knows it already
SCREEN(AccountLoginUI);
SCREEN(ServerUI);
SCREEN(CreatePlayerUI);
SCREEN(LoadingUI, Loading);
