#pragma once
// How an award stands in the packets of activities.

#include "platform/base/Record.h"

enum RewardState : int { REWARD_STATE_NO, REWARD_STATE_GET, REWARD_STATE_GOT };  // not yet, ready, taken
struct RewardStatus {
    int id = 0;
    RewardState status{};
    RECORD(id, status)
};
