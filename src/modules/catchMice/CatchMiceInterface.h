#pragma once
// The hunt for mice in the capital: they come in waves. The player is paid for each hit and each catch, up to a limit.

#include "core/Kept.h"
#include "protocol/CatchMiceProtocol.h"

namespace Event {
struct UpdateCatchMiceInfo {};
}

namespace CatchMiceDefine {
inline constexpr const char* CATCH_MICE_UI_NAME = "CatchMiceTraceUI";
inline constexpr int WAVE_CUTDOWN_TIME = 10;  // seconds before a wave at which the countdown opens
}

struct CatchMiceInfo : NewAtLogin {
    MiceNumbers numbers{.attackAwardId = 1030001, .dieAwardId = 19010050};
};

namespace CatchMiceInterface {
bool isCatchMiceActivityOpen();  // and the player's level is high enough
bool isMoreToCatch();            // the hunt is on, and the player's next hit or catch is paid
void gotoCatchMiceMap();
}
