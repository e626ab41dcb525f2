#pragma once
// Some editions need the player's consent to their terms: they ask for it once on a device, before the title.

#include "core/managers/UIManager.h"

namespace UserProtocol {

bool isWanted();  // this build needs it, and it wasn't given yet
void openUI(Call<void()> finishCallback);
void agreeProtocol();

}

SCREEN(UserProtocolUI, Call<void()> finishCallback);
