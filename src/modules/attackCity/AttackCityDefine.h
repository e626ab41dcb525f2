#pragma once

#include "config/CityWarRow.h"
#include "config/SceneRow.h"
#include "core/utils/Clock.h"
#include "protocol/AttackCityProtocol.h"

struct TransformationRow;  // config/CompanionRow.h

namespace AttackCityDefine {

constexpr int SIEGE_MAP = 910;
constexpr int ARROW_EXCHANGE_MAX_TIMES = 1;          // how often a player may heal towers for gold in a siege
constexpr std::int64_t APPOINT_WAIT = secondsOfDay;  // seconds before a post may go to somebody else
constexpr std::size_t MAX_ATTACKING_ALLIES = 2;
// shown for an empty post
constexpr int DEFAULT_DRESS_ID = 21010015, DEFAULT_WEAPON_ID = 10001, DEFAULT_WING_ID = 10001;
constexpr int ATTACK_MERCHANT_ID = 8033, DEFEND_MERCHANT_ID = 8043;

// Texts.
constexpr int STR_GUILD_STATE[] = {0, 6115, 6116, 6117, 6118};  // by side
constexpr int STR_INVITE_TYPE[] = {0, 6119, 6121};
constexpr int STR_JOB[] = {0, 6122, 6123, 6124};
constexpr int STR_NOT_HAS_GUILD = 6150, STR_ONLY_GUILD_MAST = 6151, STR_GUILD_LV_LESS = 6152;
constexpr int STR_HOLD_CANNOT_APPLY = 6153, STR_ASSIST_HOLD_CANNOT_APPLY = 6154, STR_REPUTATION_NOT_ENOUGH = 6155;
constexpr int STR_RES_NOT_ENOUGH = 6168, STR_ONLY_ATTACK_MASTER = 6169, STR_CANNOT_SHIFT_TWICE = 6171;
constexpr int STR_ARROW_GOLD_TIMES_MAX = 6177, STR_ONLY_HOLD_MASTER = 6178, STR_NO_POEPLE = 6184;

inline const CityWarRow& warRow() { return conf::city_war_config().at(1); }
inline const CityWarMonRow& monRow() { return conf::city_war_mon_config().at(1); }
inline int titleOf(Job job) {
    return job == CASTELLAN ? monRow().title1 : job == GENERAL ? monRow().title2 : monRow().title3;
}
std::vector<TowerPoint> towerPoints();         // all seven, in the order of the attack
const SceneNpc& merchantOf(bool ofDefenders);  // on the siege's map
// The attackers' chariot of that `level`: the last matching row of figure_cfg, or nullptr.
const TransformationRow* carOf(int worldLevel, int level);
int maxCarLevel(int worldLevel);
const TowerPrices* towerPrices(int worldLevel);  // nullptr: no row

inline bool isAttackSide(Side side) { return side == ATTACK || side == ASSIST_ATTACK; }
inline bool isDefendSide(Side side) { return side == HOLD || side == ASSIST_HOLD; }

}
