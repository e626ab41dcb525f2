/*
 * Maps each activity id to what it needs and causes: its function, entry, area, daily flag and
 * sound. The other functions look ids up in this constant table through cnfOf(), and because an
 * unknown id gives an empty entry, callers needn't check for null.
 */
#include "modules/playHall/PlayHallDefine.h"

#include "modules/funcOpen/Gate.h"

static constexpr bool daily = true;
// Has an area but no function, so it is never unlocked or announced, and isWorldBossActivity() is
// false for it.
static constexpr int spareWorldBoss = 307;

// The columns follow the order of ActivityCnf's fields, and those left out at the end keep their
// defaults. A row that needs a sound must therefore state the daily flag, too, if only as !daily.
// ARENA, TASK and MIJIN have no function and get no notice, but their states still update the
// daily page.
static constexpr ActivityCnf catalogue[] = {
    {ACTIVITY_ID::CAMP, CAMP, ENTRY_PLAY_CROSS_MUL_PVP, AreaDefine::TRIPARTITE},
    {ACTIVITY_ID::CONVOY1, CONVOY, ENTRY_PLAY_CONVOY, AreaDefine::CONVOY, daily},
    {ACTIVITY_ID::WORLD_BOSS1, PLAYHALL_BOSS, ENTRY_PLAY_BOSS, AreaDefine::WORLD_BOSS},
    {ACTIVITY_ID::WORLD_BOSS2, PLAYHALL_BOSS, ENTRY_PLAY_BOSS, AreaDefine::WORLD_BOSS},
    {spareWorldBoss, {}, ENTRY_NONE, AreaDefine::WORLD_BOSS},
    {ACTIVITY_ID::EXAM, EXAM, ENTRY_NONE, AreaDefine::EXAM, daily, "npc_86"},
    {ACTIVITY_ID::CrossServerArena, CROSSSERVERARENA, ENTRY_PLAY_CROSS_1V1, AreaDefine::CROSS_1V1, !daily, "npc_89"},
    {ACTIVITY_ID::ARENA, {}, ENTRY_NONE, AreaDefine::NONE, daily},
    {ACTIVITY_ID::WORLD_BOSS3, PLAYHALL_BOSS, ENTRY_PLAY_BOSS, AreaDefine::WORLD_BOSS},
    {ACTIVITY_ID::GUILD_BOSS, GUILD, ENTRY_GUILD_BOSS, AreaDefine::GUILD_BOSS},
    {ACTIVITY_ID::CONVOY2, CONVOY, ENTRY_PLAY_CONVOY, AreaDefine::CONVOY, daily},
    {ACTIVITY_ID::SWORD_COMPARE, PVPPT, ENTRY_PLAY_SWORD_COMPARE, AreaDefine::PVPPT, !daily, "hslj"},
    {ACTIVITY_ID::TASK, {}, ENTRY_NONE, AreaDefine::NONE, daily},
    {ACTIVITY_ID::TREASURE, TREASURE, ENTRY_NONE, AreaDefine::DIG_TREASURE, daily, "xb"},
    {ACTIVITY_ID::MIJIN, {}, ENTRY_NONE, AreaDefine::NONE, daily, "mjtx"},
    {ACTIVITY_ID::ATTACK_CITY, ATTACK_CITY, ENTRY_PLAY_ATTACK_CITY, AreaDefine::CITY_WAR, !daily, "gcz"},
    {ACTIVITY_ID::MAZE1, MAZE, ENTRY_PLAY_MAZE, AreaDefine::MAZE, daily, "ywmg"},
    {ACTIVITY_ID::MAZE2, MAZE, ENTRY_PLAY_MAZE, AreaDefine::MAZE, daily, "ywmg"},
    {ACTIVITY_ID::HEAVENBOX, HEAVEN_BOX, ENTRY_PLAY_HEAVEN_BOX, AreaDefine::HEAVEN_BOX, daily, "txbx"},
    {ACTIVITY_ID::HEAVENBOX2, HEAVEN_BOX, ENTRY_PLAY_HEAVEN_BOX, AreaDefine::HEAVEN_BOX, daily, "txbx"},
    {ACTIVITY_ID::GUILD_WAR, GUILD_WAR, ENTRY_PLAY_GUILD_WAR, AreaDefine::GUILD_WAR, !daily, "npc_90"},
    {ACTIVITY_ID::FEAST, FEAST, ENTRY_PLAY_FEAST},
    {ACTIVITY_ID::MULTIPLE_EXP_ONHOOK, FIVE_EXP, ENTRY_PLAY_MULTIPLE_EXP_ONHOOK, AreaDefine::FIVE_EXP},
    {ACTIVITY_ID::CATCH_MICE1, CATCH_MICE, ENTRY_PLAY_CATCH_MICE, AreaDefine::CATCH_MICE},
    {ACTIVITY_ID::CATCH_MICE2, CATCH_MICE, ENTRY_PLAY_CATCH_MICE, AreaDefine::CATCH_MICE},
    {ACTIVITY_ID::CROSS_SERVER_BOSS_1, CROSS_BOSS, ENTRY_CROSS_BOSS_ACTIVITY, AreaDefine::CROSS_BOSS},
    {ACTIVITY_ID::CROSS_SERVER_BOSS_2, CROSS_BOSS, ENTRY_CROSS_BOSS_ACTIVITY, AreaDefine::CROSS_BOSS},
    {ACTIVITY_ID::CROSS_SERVER_BOSS_3, CROSS_BOSS, ENTRY_CROSS_BOSS_ACTIVITY, AreaDefine::CROSS_BOSS},
    {ACTIVITY_ID::UNION_BATTLE, UNION, ENTRY_UNION_BATTLE, AreaDefine::UNION_BATTLE},
};

const ActivityCnf& PlayHallDefine::cnfOf(int activity) {
    // Static, because the function returns a reference to it, which must outlive the call.
    static constexpr ActivityCnf unknown;
    auto* found = findIn(catalogue, activity, &ActivityCnf::id);
    return found ? *found : unknown;
}

// Compares the function, so all three world boss slots match without being named. An entry without
// a function equals nothing, so unknown ids give false.
bool PlayHallDefine::isWorldBossActivity(int activity) { return cnfOf(activity).function == PLAYHALL_BOSS; }

AreaDefine PlayHallDefine::battleDoubleArea(int activity) {
    // The city war is a battlefield, but is excluded. CAMP gives TRIPARTITE, while MAZE1 gives
    // NONE although its row has an area.
    bool mayBeDoubled = contains(BATTLE_SPACE_ID, activity) && activity != ACTIVITY_ID::ATTACK_CITY;
    return mayBeDoubled ? cnfOf(activity).area : AreaDefine::NONE;
}

bool PlayHallDefine::crossServerBossOpen() { return Gate().func(CROSS_BOSS).entry(ENTRY_CROSS_BOSS_ACTIVITY).ok(); }
