#pragma once
// What a player sees before the world.

#include "core/managers/UIManager.h"

namespace Event {
struct ServerChange {};                                 // another server was chosen, or the list is new
}

// What the loading screen calls once all is there. A return to the title drops it.
struct Loading { Call<void()> callBack; };

SCREEN(LoginUI, bool isBack);                           // the title; isBack: the player knows it already
SCREEN(AccountLoginUI);
SCREEN(ServerUI);
SCREEN(CreatePlayerUI);
SCREEN(LoadingUI, Loading);
