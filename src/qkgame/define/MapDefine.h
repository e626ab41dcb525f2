#pragma once
// Maps: how they are drawn, what holds on which of them, and what a slow device leaves out.
// The sets are asked with holds(NO_TITLE_MAP_TYPE, type).

#include "core/game/MapConsts.h"
#include "qkgame/define/Sets.h"

#include <array>

namespace BattleDefine {

inline constexpr int MAP_ZORDER_MAX = 100000;  // less ten times its y is an object's place in the drawing order
inline constexpr float MAP_SCALE = 1.2f;
inline constexpr int MAP_BLOCK_WIDTH = MapConsts::BlockWidth, MAP_BLOCK_HEIGHT = MapConsts::BlockHeight;
inline constexpr int MAP_CLICK_EFFECT_ID = 32002;
inline constexpr int MAP_ID_CAPITAL = MapConsts::MainCityID;

// What can be asked about a cell of the ground.
enum MapDrawType {
    MAP_DRAW_TYPE_ALPHA,
    MAP_DRAW_TYPE_GROUP,
    MAP_DRAW_TYPE_HEIGHT,
    MAP_DRAW_TYPE_NO_WALK = 11,
    MAP_DRAW_TYPE_MASK,  // behind something
    MAP_DRAW_TYPE_SAFE,
    MAP_DRAW_TYPE_SWIM,
    MAP_DRAW_TYPE_WEN_QUAN,  // a hot spring
    MAP_DRAW_TYPE_ANSWER_A,
    MAP_DRAW_TYPE_ANSWER_B,
    MAP_DRAW_TYPE_SKY,
    MAP_DRAW_TYPE_SHOAL_AREA,
    MAP_DRAW_TYPE_BAMBOO_LEAF,
    MAP_DRAW_TYPE_LEAF,
    MAP_DRAW_TYPE_HIGH_SKY,
};

inline constexpr std::array NO_PET_EXTKUNG_MAP_TYPE{MAP_TYPE_CROSS_MUL_PVP, MAP_TYPE_BUEL_HUASHAN, MAP_TYPE_CITY_BATTLE,
                                                    MAP_TYPE_MAZE};
inline constexpr std::array SHOW_EXTKUNG_MAP_TYPE{MAP_TYPE_SYN_1V1};
inline constexpr std::array NOT_HIDE_RIGHT_BTNS_MAP_LIST{MAP_TYPE_SAFE, MAP_TYPE_NORMAL, MAP_TYPE_GUILD_HOME,
                                                         MAP_TYPE_CROSS_MUL_PVP};
inline constexpr std::array NEED_CHANGE_MAP_EFFECT_SCENE{MAP_TYPE_BUEL_HUASHAN,
                                                         MAP_TYPE_CITY_BATTLE};  // flown to, from
inline constexpr std::array NEED_HIDE_TITLE_MAP_LIST{MAP_TYPE_BUEL_HUASHAN, MAP_TYPE_CITY_BATTLE};
inline constexpr std::array NO_TITLE_MAP_TYPE = NEED_HIDE_TITLE_MAP_LIST;
inline constexpr std::array IGNORE_MODEL_CAHNGE_MAP_TYPE{MAP_TYPE_BUEL_HUASHAN};    // all keep the uniform there
inline constexpr std::pair<int, int> REUSE_MAP_RES[] = {{1202, 1201}, {910, 103}};  // drawn with another one's picture
inline constexpr std::array NO_SCALE_MAP_LIST{101, 103, 104, 910, 1101, 5001, 5002, 5101, 6000, 6600, 6690, 30100};

// What can be hidden.
enum MASK_DEFINE {
    MAP_EFFECT = 1,
    OTHER_TITLE,
    OTHER_PET,
    OTHER_EXTKUNG,
    OTHER_SKILL,
    OHTER_WING,
    OTHER_HORSE,
    OTHER_FIGURE,
    MONSTER_FIGURE,
    MAX = MONSTER_FIGURE,
};
inline constexpr std::array MASKER_DEFINE{"settings"};  // who is asked whether something is hidden

// A level holds while the frame rate stays in its range, and hides everything up to `lastHidden`.
struct FrameRateLevel {
    int lowest, highest, lastHidden;
};
inline constexpr FrameRateLevel FRLevel[] = {
    {30, 100, 0},          {25, 40, OTHER_TITLE}, {20, 30, OTHER_EXTKUNG}, {15, 25, OHTER_WING},
    {10, 20, OTHER_HORSE}, {5, 15, OTHER_FIGURE}, {0, 10, MONSTER_FIGURE},
};

}
