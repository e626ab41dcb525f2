#pragma once
// Constants of maps and movement. More are in qkgame/define.

namespace BattleDefine {

enum Direction : int {  // clockwise
    DIRECTION_NIL,
    DIRECTION_UP,
    DIRECTION_RIGHT_UP,
    DIRECTION_RIGHT,
    DIRECTION_RIGHT_DOWN,
    DIRECTION_DOWN,
    DIRECTION_LEFT_DOWN,
    DIRECTION_LEFT,
    DIRECTION_LEFT_UP
};

enum MapType : int {  // `maptype` of the table scene
    MAP_TYPE_SAFE,
    MAP_TYPE_NORMAL,
    MAP_TYPE_DUPLICATE,
    MAP_TYPE_BOSS,
    MAP_TYPE_CROSS_MUL_PVP,
    MAP_TYPE_CROSS_MUL_DUPLICATE,
    MAP_TYPE_ASYN_1V1,
    MAP_TYPE_SYN_1V1,
    MAP_TYPE_GUILD_HOME = 9,
    MAP_TYPE_GUILD_WAR,
    MAP_TYPE_TERRITORY_WAR,
    MAP_TYPE_CITY_BATTLE = 13,
    MAP_TYPE_COUPLE_DUPLICATE,
    MAP_TYPE_BUEL_HUASHAN,
    MAP_TYPE_CROSS_BOSS,
    MAP_TYPE_GUILD_DUPLICATE,
    MAP_TYPE_MAZE = 19,
    MAP_TYPE_MARRY,
    MAP_UNION_BATTLE_JUSTICE,
    MAP_UNION_BATTLE_EVIL,
    MAP_UNION_BATTLE,
};

// Boss maps and the maze don't count.
constexpr bool isOpenWorld(MapType map) { return map == MAP_TYPE_SAFE || map == MAP_TYPE_NORMAL; }

enum RideState : int { ROLE_RIDE_STATE_UP, ROLE_RIDE_STATE_DOWN, ROLE_RIDE_STATE_STAND };

inline constexpr int BUFF_ID_WORLD_LV_EXP_RATE = 4035;

inline constexpr float MAP_ENTIRETY_SCALE = 1;

// In pixels of the map.
inline constexpr int GRID_LENGTH = 30;             // a cell's side
inline constexpr int ROLE_CHECK_STEP_LENGTH = 24;  // between the tested points of a straight walk
inline constexpr int ROLE_JUMP_LENGTH = 460;
inline constexpr int MAP_FLY_JUMP_LENGHT = 1200;  // the longest jump of a flight
inline constexpr int MAP_CAMER_OFFSETY = -140;
inline constexpr int MAP_SYN_LINE_WIDTH = 592, MAP_SYN_LINE_HEIGHT = 333;

}

namespace BattleConsts = BattleDefine;

namespace MapConsts {

using MapType = BattleDefine::MapType;
inline constexpr int MainCityID = 103;
inline constexpr int ZhongNanShanID = 111;  // where the two factions fight in the open

inline constexpr int BlockWidth = 256, BlockHeight = 256;  // of a tile's picture
inline constexpr int BlockRemainTime = 10;                 // seconds that a tile is kept after it was last visible
inline constexpr float EntireScale = BattleDefine::MAP_ENTIRETY_SCALE;

}
