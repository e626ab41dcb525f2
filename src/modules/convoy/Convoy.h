#pragma once
// The escort of a lady from the town to the ferry, as other features see it.

#include "core/managers/UIManager.h"
#include "modules/convoy/ConvoyCall.h"
#include "modules/master/Errand.h"

namespace Event {
struct ConvoyStart {};  // the player's own
struct ConvoyEnd {};
}

namespace Convoy {

int getAwardMultiple();  // 1, 2 or 4: its hours and a double reward count together
std::string getConvoyName(int colour);

void openConvoy();  // or he is told why not

// Answers to a call for help, of one of his guild or, with the second, of a friend.
void protectConvoyAck(const ConvoyCall& call);
void protectConvoyAck2(const ConvoyCall& call);

}

SCREEN(ConvoyWindowUI);
SCREEN(ConvoyEnterPromptUI);
