/*
 * Holds one of eight directions, announces real changes, and derives the painted view and a vector
 * from it. Directions must be numbered clockwise without gaps, from Up to LeftUp.
 */
#include "qkgame/view/scene/states/common/DirectionState.h"

#include <numbers>

using namespace StateConsts;

void DirectionState::setState(Direction dir) {
    // This check also keeps the table index in getDirectionVector() within range.
    bool isDirection = dir >= Directions::Up && dir <= Directions::LeftUp;
    if (!isDirection || lock_ || dir == dir_) return;
    dir_ = dir;
    dispatch(DirectionChanged{dir});
}

Direction DirectionState::getViewDir() const {
    switch (dir_) {
    case Directions::LeftDown: return Directions::RightDown;
    case Directions::Left: return Directions::Right;
    case Directions::LeftUp: return Directions::RightUp;
    default: return dir_;
    }
}

Vec2 DirectionState::getDirectionVector(float length) const {
    constexpr float slant = std::numbers::sqrt2_v<float> / 2;
    // Each unit has length 1, and y points up. The second one at length 10 is about (7.07, 7.07).
    constexpr Vec2 units[] = {{0, 1},  {slant, slant},   {1, 0},  {slant, -slant},
                              {0, -1}, {-slant, -slant}, {-1, 0}, {-slant, slant}};
    return units[dir_ - Directions::Up] * length;
}
