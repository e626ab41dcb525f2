#pragma once
// What a player sees before the world.

#include "core/managers/UIManager.h"

namespace Event {
struct ServerChange {};                                 // another server was chosen, or the list is new
}

// What the loading screen calls once all is there; a return to the title drops it. `isDoor`: nothing is loaded, a gate falls
// shut, it is called behind that, and the gate opens again.
struct Loading {
    Call<void()> callBack;
    bool isDoor = false;
};

SCREEN(LoginUI, bool isBack);                           // the title; isBack: the player knows it already
SCREEN(AccountLoginUI);
SCREEN(ServerUI);
SCREEN(CreatePlayerUI);
SCREEN(LoadingUI, Loading);
