/*
 * Scales each hit from the fighters' maxHp and fight and the known result, with a few percent left
 * to chance. No hit depends on earlier ones, so they can be asked for one at a time.
 */
#include "modules/arena/arenaScene/DuelRules.h"

#include "core/utils/Random.h"

namespace DuelRules {

bool isCrushing(const ArenaChallenge& duel) {
    std::int64_t one = duel.attackInfo.fight, other = duel.defenseInfo.fight;
    return one > HURT_FIGHT_SCALE * other || other > HURT_FIGHT_SCALE * one;
}

static std::int64_t part(double life, int from, int to) {
    constexpr double max = 9e18;  // keeps the result in range, whatever the server sends
    return std::int64_t(std::clamp(life * dice().between(from, to) / 100, -max, max));
}

Hit damage(const ArenaChallenge& duel, bool byChallenger, int number) {
    const ArenaFighter& winner = duel.isWon() ? duel.attackInfo : duel.defenseInfo;
    const ArenaFighter& loser = duel.isWon() ? duel.defenseInfo : duel.attackInfo;
    bool byWinner = byChallenger == duel.isWon();
    double winnerLife = double(winner.maxHp) / HURT_TOTAL, loserLife = double(loser.maxHp) / HURT_TOTAL;
    double winnerPower = double(std::max<std::int64_t>(1, winner.fight)), loserPower = double(loser.fight);

    if (winnerPower >= HURT_FIGHT_SCALE * loserPower) {  // isCrushing() needs more than twice the power
        return byWinner ? Hit{part(double(loser.maxHp), 105, 108), true} : Hit{};
    }
    if (winnerPower >= loserPower) {
        // With 13000 life a share is 1000 and a hit at most 1080: twelve make 12960, so only the
        // thirteenth kills.
        if (byWinner) return {part(loserLife, 105, 108)};
        // The winner keeps some life, even if the loser has far more.
        return {part(std::min(loserLife * loserPower / winnerPower, winnerLife), 90, 95)};
    }
    if (!byWinner) return {part(winnerLife * winnerPower / loserPower, 90, 95)};
    // The two double hits turn 13 shares into 15. At 90% that is 13.5, enough for a loser with the
    // same life.
    bool isCritical = number == 1 || number == HURT_TOTAL;
    return {part(isCritical ? 2 * winnerLife : winnerLife, 90, 95), isCritical};
}

}
