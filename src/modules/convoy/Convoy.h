#pragma once
// The functions and events of the escort for other features.

#include "core/managers/UIManager.h"
#include "modules/convoy/ConvoyCall.h"
#include "modules/master/Errand.h"

namespace Event {
struct ConvoyStart {};  // the player's own escort
struct ConvoyEnd {};
}

namespace Convoy {

int getAwardMultiple();  // 1, 2 or 4: doubled by its hours, and by special events
std::string getConvoyName(int colour);

void openConvoy();  // or says why he can't

// Answers a call for help of a guild member; the second function that of a friend.
void protectConvoyAck(const ConvoyCall& call);
void protectConvoyAck2(const ConvoyCall& call);

}

SCREEN(ConvoyWindowUI);
SCREEN(ConvoyEnterPromptUI);
