#pragma once

#include "core/game/MapConsts.h"

#include <array>

namespace BattleDefine {

inline constexpr int MAP_ZORDER_MAX = 100000;  // an object's z-order is this minus 10 * y
inline constexpr int MAP_BLOCK_WIDTH = MapConsts::BlockWidth;
inline constexpr int MAP_CLICK_EFFECT_ID = 32002;
inline constexpr int MAP_ID_CAPITAL = MapConsts::MainCityID;

inline constexpr std::array NO_PET_EXTKUNG_MAP_TYPE{MAP_TYPE_CROSS_MUL_PVP, MAP_TYPE_BUEL_HUASHAN, MAP_TYPE_CITY_BATTLE,
                                                    MAP_TYPE_MAZE};
inline constexpr std::array NOT_HIDE_RIGHT_BTNS_MAP_LIST{MAP_TYPE_SAFE, MAP_TYPE_NORMAL, MAP_TYPE_GUILD_HOME,
                                                         MAP_TYPE_CROSS_MUL_PVP};
// The player flies into and out of these maps.
inline constexpr std::array NEED_CHANGE_MAP_EFFECT_SCENE{MAP_TYPE_BUEL_HUASHAN, MAP_TYPE_CITY_BATTLE};
inline constexpr std::array NEED_HIDE_TITLE_MAP_LIST{MAP_TYPE_BUEL_HUASHAN, MAP_TYPE_CITY_BATTLE};
inline constexpr std::array NO_TITLE_MAP_TYPE = NEED_HIDE_TITLE_MAP_LIST;  // but the siege's own titles show
// On these maps, all players except the main player wear the same uniform.
inline constexpr std::array IGNORE_MODEL_CAHNGE_MAP_TYPE{MAP_TYPE_BUEL_HUASHAN};

// Kinds of things that can be hidden.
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

}
