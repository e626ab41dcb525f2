#pragma once

#include "core/managers/UIManager.h"
#include "modules/convoy/ConvoyCall.h"
#include "modules/master/EscortState.h"

namespace Event {
struct ConvoyStart {};  // the player's own escort has begun; sent again after a login
struct ConvoyEnd {};
}

namespace Convoy {

int getAwardMultiple();  // the factor of the experience: 1, 2 or 4; certain hours and events double it
std::string getConvoyName(int colour);

bool openConvoy();  // or tells the player why he can't, and returns false

// Asks the player whether he will guard the escort of a guild member; the second function, of a friend.
void protectConvoyAck(const ConvoyCall& call);
void protectConvoyAck2(const ConvoyCall& call);

}

SCREEN(ConvoyWindowUI);
SCREEN(ConvoyEnterPromptUI);
