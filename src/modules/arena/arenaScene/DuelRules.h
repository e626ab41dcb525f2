#pragma once
// The damage in a duel that is decided already. A stronger winner's hits add up to a little more than the loser's life.
// With twice the power, one hit is enough.

#include "protocol/ArenaProtocol.h"

namespace DuelRules {

constexpr int HURT_TOTAL = 13;  // hits of each side in a full fight
constexpr int HURT_FIGHT_SCALE = 2;

struct Hit {
    std::int64_t value = 0;
    bool isCritical = false;
};
// `number` counts the hits of that fighter, from 1.
Hit damage(const ArenaChallenge& duel, bool byChallenger, int number);
bool isCrushing(const ArenaChallenge& duel);  // one side has over twice the power: each hits only once

}
