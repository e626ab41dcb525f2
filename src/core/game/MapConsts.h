#pragma once
// What the core needs to know of the world: directions, how far one steps and jumps, the grids of a map.

namespace BattleDefine {

enum Direction {                                        // clockwise
    DIRECTION_NIL, DIRECTION_UP, DIRECTION_RIGHT_UP, DIRECTION_RIGHT, DIRECTION_RIGHT_DOWN,
    DIRECTION_DOWN, DIRECTION_LEFT_DOWN, DIRECTION_LEFT, DIRECTION_LEFT_UP
};

// In pixels of the map.
inline constexpr int GRID_LENGTH = 30;                  // a cell's side
inline constexpr int ROLE_CHECK_STEP_LENGTH = 24;       // between the tested points of a straight walk
inline constexpr int ROLE_JUMP_LENGTH = 460;
inline constexpr int MAP_FLY_JUMP_LENGHT = 1200;        // the longest leap of a flight
inline constexpr int MAP_CAMER_OFFSETY = -140;
inline constexpr int MAP_SYN_LINE_WIDTH = 592, MAP_SYN_LINE_HEIGHT = 333;

}
