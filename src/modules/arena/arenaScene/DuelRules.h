#pragma once
// How hard the two strike in a duel that the server has decided before. The winner's blows add up to a little more than
// his rival's life; who has twice the power needs one only.

#include "protocol/ArenaProtocol.h"

namespace DuelRules {

constexpr int HURT_TOTAL = 13;  // blows of each side in a full fight
constexpr int HURT_FIGHT_SCALE = 2;

struct Blow {
    std::int64_t value = 0;
    bool isCritical = false;
};
// The hitter's blow of that number, from 1.
Blow damage(const ArenaChallenge& duel, bool byChallenger, int number);
bool isCrushing(const ArenaChallenge& duel);  // one exchange is enough

}
