#pragma once
// Editions that need the player's consent to their terms ask for it once on a device, before the title.

#include "core/managers/UIManager.h"

namespace UserProtocol {

bool isWanted();  // by this build, and not given yet
void openUI(Call<void()> finishCallback);
void agreeProtocol();

}

SCREEN(UserProtocolUI, Call<void()> finishCallback);
