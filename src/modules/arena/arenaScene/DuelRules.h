#pragma once
// How hard the two strike in a duel that the server has decided before. The winner's hits add up to a little more than
// his rival's life; who has twice the power needs one only.

#include "protocol/ArenaProtocol.h"

namespace DuelRules {

constexpr int HURT_TOTAL = 13;  // hits of each side in a full fight
constexpr int HURT_FIGHT_SCALE = 2;

struct Hit {
    std::int64_t value = 0;
    bool isCritical = false;
};
// The hitter's hit of that number, from 1.
Hit damage(const ArenaChallenge& duel, bool byChallenger, int number);
bool isCrushing(const ArenaChallenge& duel);  // one exchange is enough

}
