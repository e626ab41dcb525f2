/*
 * Pairs the id of a reward with how far its claiming has come.
 */
#pragma once

#include "platform/base/Record.h"

enum RewardState : int { REWARD_STATE_NO, REWARD_STATE_GET, REWARD_STATE_GOT };  // not yet, claimable, claimed
struct RewardStatus {
    int id = 0;
    RewardState status{};
    RECORD(id, status)
};
