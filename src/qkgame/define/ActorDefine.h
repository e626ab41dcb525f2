#pragma once

#include "core/game/BattleCodes.h"
#include "platform/formats/ModelActions.h"

#include <array>
#include <string_view>

namespace BattleDefine {

enum RoleState {
    ROLE_STATE_NIL,
    ROLE_STATE_WAIT,
    ROLE_STATE_MOVE,
    ROLE_STATE_SING,  // casting
    ROLE_STATE_SKILL,
    ROLE_STATE_DIZZY,
    ROLE_STATE_JUMP,
    ROLE_STATE_DIE
};

inline constexpr int GAME_TOTAL_DIR = 8;
inline constexpr int ROLE_ANIMATION_RES_DIR_AMOUNT = 5;  // painted directions; those to the left mirror them

enum ObjType {
    OBJ_TYPE_NIL,
    OBJ_TYPE_HERO,  // any player
    OBJ_TYPE_MONSTER,
    OBJ_TYPE_COLLECT,
    OBJ_TYPE_PET,
    OBJ_TYPE_BEAUTY,   // an escorted lady
    OBJ_TYPE_EXTKUNG,  // a magic weapon
    OBJ_TYPE_STATUE,
    OBJ_TYPE_NPC,
    OBJ_TYPE_COLLECT_BUFF,
    OBJ_TYPE_ROBOT,
};

// For statues 1 to 6: the row of system_param with the text that a tap shows; 0: none.
inline constexpr std::array STATUE_ID_CONF{0, 0, 168, 181, 169, 170};

inline constexpr int MAX_ATTACK_RES_NUM = 5;  // plain attacks cycle through this many actions

inline constexpr int MALE_SWIM_MODEL_ID = 1002, FEMALE_SWIM_MODEL_ID = 1102;
inline constexpr int MALE_SHADOW_MODEL_ID = 1003, FEMALE_SHADOW_MODEL_ID = 1103;

// The trail of light behind a blade, for each plain attack.
inline constexpr std::array MALE_KNIFE_LIGHT_EFFECT_LIST{30001, 30002, 30004, 30005, 30008};
inline constexpr std::array FEMALE_KNIFE_LIGHT_EFFECT_LIST{30101, 30102, 30104, 30105, 30108};
inline constexpr std::array KNIFE_LIGHT_SOUND_EFFECT_LIST{"daoguang_1", "daoguang_2", "daoguang_3", "daoguang_4"};
inline constexpr float KNIFE_LIGHT_SCALE = 1.2f;

// Touch areas until pictures or tables give another.
inline constexpr float DEFAULT_MODEL_BOUNDINGBOX_WIDTH = 100, DEFAULT_MODEL_BOUNDINGBOX_HEIGHT = 110;
inline constexpr float DEFAULT_COLLECTTHINGS_BOUNDINGBOX_WIDTH = 80, DEFAULT_COLLECTTHINGS_BOUNDINGBOX_HEIGHT = 80;

inline constexpr float MONSTER_FADEIN_TIME = 0.7f;

// A companion that is farther from its owner than the trigger distance follows him up to the stop distance. Beyond the
// blink distance it is put beside him, except today's escorted lady.
inline constexpr float PET_TRIGGER_FOLLOW_DISTANCE = 200, PET_FOLLOW_STOP_DISTANCE = 100;
// The sum of both: seconds between two attacks
inline constexpr float PET_ATTACK_SPEED = 0.5f, PET_ATTACK_NETWORK_DELAY = 0.2f;
inline constexpr float PET_AUTO_RANDOM_MOVE_TIME = 10, PET_SKILL_FLY_SPEED = 900;

inline constexpr float EXTKUNG_BLINK_DISTANCE = 800;
inline constexpr float EXTKUNG_ATTACK_SPEED = 3, EXTKUNG_ATTACK_NETWORK_DELAY = 0.5f;
inline constexpr float EXTKUNG_HEIGHT = 220;
// The size of a magic weapon's orbit
inline constexpr float EXTKUNG_REVOLUTION_WIDTH = 100, EXTKUNG_REVOLUTION_HEIGHT = 20;
inline constexpr float EXTKUNG_MOVE_SPEED = 100;
inline constexpr float EXTKUNG_WAIT_TIME = 6, EXTKUNG_MAX_ROTATE_TIME = 35;

inline constexpr float BEAUTY_TICK_TIME = 0.02f;
inline constexpr float BEAUTY_TRIGGER_FOLLOW_DISTANCE = 250, BEAUTY_FOLLOW_STOP_DISTANCE = 250;
inline constexpr float BEAUTY_BLINK_DISTANCE = 800, BEAUTY_BLINK_FADE_TIME = 0.4f;

inline constexpr int HERO_NUM_LIMIT = 10;  // other players that maskOthers() of the earlier world leaves visible
// Seconds: players out of view are kept for LAST_TIME, and checked every TICK_TIME
inline constexpr float HERO_CACHE_LAST_TIME = 20, HERO_CACHE_TICK_TIME = 10;

}
