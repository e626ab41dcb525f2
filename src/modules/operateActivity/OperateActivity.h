#pragma once
// Activities that the server describes while the game runs, and the double rewards among them.

#include "modules/item/GainWays.h"

// What a double reward or a special drop applies to, as the server numbers it.
enum class AreaDefine : int {
    NONE = 0,
    DUP_STEP,
    DUP_STORY,
    DUP_EXP,
    DUP_LUNJIAN,
    DUP_MULTI,
    DUP_VIP,
    ADVENTURE,
    EXAM,
    RANK_1V1,
    DIG_TREASURE,
    CONVOY,
    TRIPARTITE,
    PVPPT,
    CROSS_1V1,
    WORLD_BOSS,
    GUILD_BOSS,
    CITY_WAR,
    MAZE,
    HEAVEN_BOX,
    FIVE_EXP,
    TIME_LIST,
    EQUIP_ZQ,
    EQUIP_YY,
    EQUIP_FQ,
    EQUIP_SB,
    EQUIP_CW,
    EQUIP_CJ,
    EQUIP,
    STOME,
    JINMAI,
    SKILL,
    SWORD_POOL,
    EQUIP_LQ,
    EQUIP_LY,
    EQUIP_LMAO,
    TIANGANG,
    EQUIP_LM,
    MOUNT_PET,
    GUILD_WAR,
    CATCH_MICE,
    CROSS_BOSS = 42,
    UNION_BATTLE,
};

namespace Event {
struct OperateActivityDoubleUpdate {};  // double rewards have begun or ended somewhere
}

namespace OperateActivity {

inline bool bHadDoubleInfo(AreaDefine) { return false; }  // Least answer: the server doubles nothing.

// Opens the feature of that area. Least answer: only of the three that the comparison of power leads to.
inline void jumpToFunc(AreaDefine area) {
    static const std::map<AreaDefine, int> ways = {
        {AreaDefine::SKILL, 67}, {AreaDefine::EQUIP, 3}, {AreaDefine::EQUIP_ZQ, 2}};
    if (ways.contains(area)) gainWays().goFrom(nullptr, ways.at(area));
}

}
