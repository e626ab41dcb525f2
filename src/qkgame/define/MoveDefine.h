#pragma once

#include "core/game/BattleCodes.h"
#include "core/ui/SharedEffects.h"
#include "platform/base/Geometry.h"

#include <array>

namespace BattleDefine {

inline constexpr float ROLE_MOVE_SPEED = 0;  // added to an actor's own speed
inline constexpr float ROLE_DISPLAY_UPDATE_DISTANCE = 24, ROLE_ZORDER_UPDATE_DISTANCE = 8;
inline constexpr int ROLE_TRANSLUCENCE_VALUE = 170;  // opacity of figures behind something
inline constexpr float NORMAL_PATH_RANGE = 720;      // squared distance: the player has arrived if at most this is left

// After these distances the main player reports to the server where he is, and where he is heading.
inline constexpr float ROLE_SYN_POSITION_MAX_DISTANCE = 96, ROLE_SYN_MAX_DISTANCE = 300;

struct JumpTimes {
    float rising, falling;
};
inline constexpr float ROLE_JUMP_LIMIT_A = 120, ROLE_JUMP_LIMIT_B = 500, ROLE_JUMP_LIMIT_C = 1000;
// Values for short, middle and long jumps. A jump is short below LIMIT_A. It is long above LIMIT_B in the lists of
// heights, and above LIMIT_C in the list of times.
inline constexpr std::array<float, 3> ROLE_JUMP_HEIGHT_LIST{120, 150, 180}, ROLE_DOUBLE_JUMP_HEIGHT_LIST{170, 210, 220};
inline constexpr std::array<JumpTimes, 3> ROLE_JUMP_TIME_LIST{{{0.23f, 0.42f}, {0.36f, 0.65f}, {0.48f, 0.88f}}};
inline constexpr float ROLE_JUMP_DIS_PROPORTION = 0.44f;  // the part of the way that is covered while rising
inline constexpr JumpTimes ROLE_MAP_FLY_JUMP_TIME{0.62f, 1.16f};
inline constexpr float ROLE_DOUBLE_JUMP_CD = 0.2f;
inline constexpr int ROLE_JUMP_LENGTH2 = 460;  // the length of a jump that starts in the air
inline constexpr int ROLE_CONTINUOUS_JUMP = 2;
inline constexpr int ROLE_JUMP_TIMES_MAX = 3;  // charges that the jump button shows
inline constexpr int ROLE_JUMP_EFFECT_ID = effects::dust, ROLE_JUMP2_EFFECT_ID = 32009;

// Effects that feet leave, one after each LEN pixels. In the earlier world, none within END_LEN of the target.
inline constexpr int SPRAY_EFFECT_ID = 34226, SHOAL_MOVE_EFFECT_ID = 34228, SHOAL_FAST_EFFECT_ID = 34226;
inline constexpr float SPRAY_EFFECT_LEN = 56, SPRAY_EFFECT_END_LEN = 40;
inline constexpr float SHOAL_EFFECT_LEN = 24;
inline constexpr int FOOT_EFFECT_ID = 32010;
inline constexpr float FOOT_EFFECT_STEP = 120;

// The dash.
inline constexpr float ROLE_FAST_MOVE_LENGTH = 560, ROLE_FAST_MOVE_SPEED = 460;
inline constexpr float ROLE_FAST_ADD_GHOST_TIME = 0.16f, ROLE_FAST_ROVE_GHOST_TIME = 0.8f;
inline constexpr float ROLE_FAST_MOVE_NORMAL_CD = 1, ROLE_FAST_MOVE_FIGHT_STATUS_CD = 4;
inline constexpr float ROLE_FAST_MOVE_HORSE_PLAY_TIME = 0.22f;
inline constexpr float FAST_MOVE_EXT_DIS = 60;  // a walk to attack a target ends this far from the target's edge

inline constexpr float ROLE_RIDE_JUMP_HEIGHT = 178, ROLE_RIDE_CHANGE_TIME = 0.8f;
inline constexpr float ROLE_RIDE_DISTANCE = 620;    // in the earlier world, the player mounts before a longer walk
inline constexpr float SLIDE_CHECK_DISTANCE = 100;  // a swipe longer than this mounts or dismounts

inline constexpr float ROLE_MAP_FLY_DISTANCE = 1600;  // shorter distances are walked
inline constexpr float ROLE_MAP_FLY_SHRINK_LAYER_TIME = 0.36f, ROLE_MAP_FLY_SYN_POSITION_MAX_DISTANCE = 64;

// Flights out of one map and into the next: by flying shoes, or in a gourd (the GUIDE values).
inline constexpr int MAP_CHANGE_EFFECT_TYPE_FLY_OUT_GUIDE = 1, MAP_CHANGE_EFFECT_TYPE_FLY_OUT_SHOSE = 2;
inline constexpr float MAP_CHANGE_PLAYER_FLY_SPEED = 300, MAP_CHANGE_EFFECT_FLY_OUT_SHOSE_SPEED = 500;
inline constexpr float MAP_CHANGE_EFFECT_FLY_IN_CREATE_TIME = 1.3f;
inline constexpr Vec2 MAP_CHANGE_EFFECT_FLY_IN_CREATE_POS{-400, 400};  // relative to where the player lands
inline constexpr float MAP_CHANGE_EFFECT_FLY_IN_GUIDE_TIME = 1, MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_TIME = 1;
inline constexpr float MAP_CHANGE_EFFECT_FLY_IN_GUIDE_HIGHT = 150, MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_HIGHT = 150;
inline constexpr int MAP_CHANGE_EFFECT_FLY_IN_GUIDE_EFFECT_ID = 34212,
                     MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_EFFECT_ID = 34212;  // the same gourd
inline constexpr float MAP_CHANGE_EFFECT_FLY_IN_GUIDE_EFFECT_HIGHT = 100;
inline constexpr float MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_EFFECT_HIGHT = 100;
inline constexpr float MAP_CHANGE_EFFECT_ORI_SCALE = 1, MAP_CHANGE_EFFECT_DOWN_SCALE = 0.2f;
inline constexpr float MAP_CHANGE_EFFECT_SCALE_TIME = 0.8f;                           // change of the scale per second
inline constexpr float CLOUND_LENGTH = 800, CLOUND_TIME = 0.5f, CLOUND_SCALE = 3.5f;  // clouds pass on long jumps

}
