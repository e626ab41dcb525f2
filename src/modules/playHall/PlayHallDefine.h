#pragma once
// The catalogue of activities. Their ids are keys of activity_all. An activity with several slots a day has an id for
// each slot.

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"
#include "protocol/AreaDefine.h"

#include <optional>

namespace ACTIVITY_ID {
constexpr int CAMP = 300, SWORD_COMPARE = 322, CrossServerArena = 312, ATTACK_CITY = 334, GUILD_WAR = 342;
constexpr int WORLD_BOSS1 = 305, WORLD_BOSS2 = 306, WORLD_BOSS3 = 314, GUILD_BOSS = 315;
constexpr int CROSS_SERVER_BOSS_1 = 460, CROSS_SERVER_BOSS_2 = 461, CROSS_SERVER_BOSS_3 = 462;
constexpr int CONVOY1 = 301, CONVOY2 = 320, MAZE1 = 335, MAZE2 = 336, HEAVENBOX = 340, HEAVENBOX2 = 341;
constexpr int EXAM = 310, ARENA = 313, TASK = 331, TREASURE = 332, MIJIN = 333, FEAST = 399;
constexpr int MULTIPLE_EXP_ONHOOK = 420, CATCH_MICE1 = 450, CATCH_MICE2 = 451, UNION_BATTLE = 470;
}

enum class ClosesTo { world, hall };  // what an activity's window leads back to

struct ActivityCnf {
    int id = 0;
    std::optional<SYSFUNCDEFINE> function;  // needed by the activity; nullopt: never announced or unlocked
    ClosedEntry entry = ENTRY_NONE;
    AreaDefine area{};       // for double awards; used only for battlefields
    bool isDaily = false;    // its new state updates the daily page and the red dot
    const char* sound = "";  // played with its notice
};

namespace PlayHallDefine {

inline constexpr int BATTLE_SPACE_ID[] = {ACTIVITY_ID::CAMP, ACTIVITY_ID::SWORD_COMPARE, ACTIVITY_ID::CrossServerArena,
                                          ACTIVITY_ID::ATTACK_CITY, ACTIVITY_ID::GUILD_WAR};

const ActivityCnf& cnfOf(int activity);  // an empty entry if the id is unknown
bool isWorldBossActivity(int activity);
AreaDefine battleDoubleArea(int activity);  // a battlefield's area; NONE: its awards are never doubled
bool crossServerBossOpen();

}
