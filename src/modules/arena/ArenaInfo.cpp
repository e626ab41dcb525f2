/*
 * Turns the arena's packet into the data that the client keeps, and derives the day's challenge
 * counts and the remaining cooldown from it.
 */
#include "modules/arena/ArenaInfo.h"

#include "core/utils/Clock.h"
#include "modules/arena/ArenaDefine.h"

int ArenaMainInfo::totalTimes() const { return ArenaDefine::DEFAULT_CHALLENGE_TIMES + boughtTimes; }

// 0 while challenges bought yesterday are left: then leftTimes is higher than totalTimes().
int ArenaMainInfo::usedTimes() const { return std::max(0, std::min(totalTimes() - leftTimes, totalTimes())); }

std::int64_t ArenaMainInfo::secondsOfCooldown() const {
    // Never negative: an end at 100 with server time 130 gives 0.
    return std::max<std::int64_t>(0, cd - gameClock().getServerTime().seconds);
}

void ArenaInfo::setMainInfo(ArenaPanel panel) {
    // Higher numbers are worse places, so this puts the best rival last.
    std::ranges::stable_sort(panel.rivalList, std::greater(), &ArenaRival::ranking);
    bool isFirst = !panel.firstTarget.empty();
    if (isFirst) {
        // From places 50, 40, 30 the 40 is replaced by the first target. With one rival or none
        // there is no second entry, so the target is appended.
        std::size_t second = std::min<std::size_t>(1, panel.rivalList.size());
        if (second < panel.rivalList.size()) panel.rivalList[second] = panel.firstTarget[0];
        else panel.rivalList.push_back(panel.firstTarget[0]);
    }
    // The packet's isCd is inverted: 0 there means that the cooldown blocks challenges.
    main_ = {.ranking = panel.ranking,
             .honorAward = panel.honorAward,
             .leftTimes = panel.leftTimes,
             .boughtTimes = panel.boughtTimes,
             .cd = panel.cd,
             .isCd = panel.isCd == 0,
             .rivalList = std::move(panel.rivalList),
             .topList = std::move(panel.topList),
             .isFirst = isFirst};
    hasData_ = true;
}

const ArenaRankRow* ArenaInfo::getRankingInfo(int ranking) const { return findIn(rankings_, ranking); }
