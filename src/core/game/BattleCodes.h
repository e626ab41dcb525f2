#pragma once
// Codes in packets and tables.

#include "core/game/MapConsts.h"

namespace BattleDefine {

enum MonsterType : int {
    MONSTER_TYPE_NORMAL,
    MONSTER_TYPE_BOSS,
    MONSTER_TYPE_ELITE,
    MONSTER_TYPE_COLLECT,  // gathered, not attacked
    MONSTER_TYPE_GURAD,
    MONSTER_TYPE_ROBOT = 7,  // looks like a player
    MONSTER_TYPE_TOUCH,
    MONSTER_TYPE_CITY_BOSS,
    MONSTER_TYPE_GUILD_CAR,
    MONSTER_TYPE_GUILD_FLAG,
    MONSTER_TYPE_MANOR_TOWER,
    MONSTER_TYPE_MANOR_FLAG,
    MONSTER_TYPE_ACTIVITY_BOSS,
    MONSTER_TYPE_CITY_TOTEM,
    MONSTER_TYPE_UNION_BOSS,
    MONSTER_TYPE_NIANSHOU_BOSS,
    MONSTER_TYPE_GOLD_THIEF,
    MONSTER_TYPE_COLLECT_JYBOSS,  // gathered as well
    MONSTER_TYPE_CITY_FLAG,
    MONSTER_TYPE_MICE,
};

enum RoleMoveType : int {
    ROLE_MOVE_TYPE_NORMAL = 1,
    ROLE_MOVE_TYPE_FAST,  // a dash
    ROLE_MOVE_TYPE_JUMP,
    ROLE_MOVE_TYPE_DOUBLE_JUMP,
    ROLE_MOVE_TYPE_FLY_KICKS,
    ROLE_MOVE_TYPE_PORTAL,
    ROLE_MOVE_TYPE_FLY,  // in long jumps across a map
    ROLE_MOVE_TYPE_SKILL2_RUSH,
};
enum FlyState : int { ROLE_FLY_STATE_NORMAL, ROLE_FLY_STATE_FLY, ROLE_FLY_STATE_FLY_FALL, ROLE_FLY_STATE_FAST };

enum FlyMapType : int { FLY_MAP_TYPE_SHOSE = 1, FLY_MAP_TYPE_FREE };  // with flying shoes, or free of charge
enum BuyType : int { BUY_TYPE_NO, BUY_TYPE_YES };                     // whether missing shoes are bought
enum MapLeaveType : int { MAP_LEAVE_NO_EFFECT, MAP_LEAVE_DO_EFFECT };
enum ReliveType : int { RELIVE_AT_HOME, RELIVE_IN_PLACE };

enum BattleHurtType : int {
    BATTLE_HURT_TYPE_DODGE = 1,
    BATTLE_HURT_TYPE_NORMAL,
    BATTLE_HURT_TYPE_CRIT,
    BATTLE_HURT_TYPE_PARRY,
    BATTLE_HURT_TYPE_JUMP_DODGE,
    BATTLE_HURT_TYPE_FIXED,
    BATTLE_HURT_TYPE_CURE,
    BATTLE_HURT_TYPE_SHIELD_ABSORB,
    BATTLE_HURT_TYPE_BLOOD,
    BATTLE_HURT_TYPE_SHIELD_REMOVE,
    BATTLE_HURT_TYPE_UPDTATE_HP,  // sets the hit points; no number is shown
};

// How a hit moves its target.
enum BattleMove : int { BATTLE_MOVE_NO_MOVE, BATTLE_MOVE_BREAK_BACK, BATTLE_MOVE_BREAK_FLY };
enum SingStopReason : int { SING_STOP_REASON_OK, SING_STOP_REASON_BREAK };

// `range` of the table skill.
inline constexpr int SKILL_RANGE_NIL = 0, SKILL_RANGE_CIRCLE = 1, SKILL_RANGE_RECTANGLE = 10, SKILL_RANGE_SECTOR = 20;
inline constexpr int COLLECT_SKILL_ID = 50;  // gathering is a skill
inline constexpr int ICE_SKY_SKILL_ID = 5;   // the rage skill
inline constexpr int ICE_SKY_FULL_ANGER = 500;

// `camp` of players and monsters. Each kind of battle has its own sides.
inline constexpr int CAMP_NIL = 1;                         // no side: the others are higher
inline constexpr int CAMP_ZHENG = 11, CAMP_MO = 12;        // on the battlefield of the camps
inline constexpr int CAMP_DEFENSE = 11, CAMP_ATTACK = 12;  // in the guild war and the siege
inline constexpr int CAMP_JUSTIC = 10, CAMP_EVIL = 20;     // in the war of the factions
inline constexpr int UNION_NIL = 0, UNION_JUSTICE = 1, UNION_EVIL = 2;

namespace ExpSourceType {
inline constexpr int killMonster = 14, DupComplete = 29;
}

}
