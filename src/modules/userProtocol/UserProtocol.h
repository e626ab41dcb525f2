#pragma once
// Some editions need the player's consent to their terms. The client asks for it once on each device, before the title.

#include "core/managers/UIManager.h"

namespace UserProtocol {

bool needsConsent();  // this build needs it, and the player hasn't given it yet
void openUI(Call<void()> finishCallback);
void agreeProtocol();

}

SCREEN(UserProtocolUI, Call<void()> finishCallback);
