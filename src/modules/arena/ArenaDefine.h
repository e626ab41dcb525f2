#pragma once

#include <cstdint>

namespace ArenaDefine {

constexpr int ARENA_MAP_ID = 802;            // where the player is while his duel is shown
constexpr int ZHONGNANSHAN_MAP_ID = 111;     // the factions' battlefield: no challenges from there
constexpr int DEFAULT_CHALLENGE_TIMES = 10;  // free challenges per day
constexpr int textNoneToBuy = 50105004;      // all purchases of the day are used

constexpr int TOP_CHALLENGE_RANKING = 100;  // players below this place can't challenge the top ones
constexpr int RANKING_MAX_NUM = 100, RANKING_ADD_NUM = 20;
constexpr int SPECIAL_FIGHT_NUM = 5;  // players at the top of the ranking who can be challenged from its list

constexpr int REFRESH_CD = 5;                               // seconds
constexpr int CHALLENGE_MAX_TIME = 60;                      // seconds until the client ends the fight of a duel
constexpr int CLEAN_CD_COST_TIME = 120, CLEAN_CD_COST = 1;  // gold per started 120 seconds of the cooldown
constexpr int getCleanCdCost(std::int64_t seconds) {
    return int((seconds + CLEAN_CD_COST_TIME - 1) / CLEAN_CD_COST_TIME) * CLEAN_CD_COST;
}

// The countdown before a duel: 3, 2, 1.
constexpr int COUNT_NUM = 3;
constexpr float COUNT_SCALE1 = 1.5f, COUNT_SCALE2 = 1, COUNT_SCALE_TIME = 0.2f, COUNT_DELAY_TIME = 0.8f;

}
