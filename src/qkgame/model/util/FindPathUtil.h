#pragma once
// Path finding on the current map. The scene model gives the finder each map that is entered.

#include "core/Kept.h"
#include "core/game/FindPath.h"

inline FindPath& findPathUtil() { return kept<FindPath>(); }

// The main player's path to a point, or to within `radius` of it, with as few turns as the ground allows. If a jump has
// ended on blocked ground, the path leads out of it first. Without `mayJump` the player stays in his area.
FindPath::Path findWay(Vec2 from, Vec2 to, float radius = 0, bool mayJump = true);

// The point itself, or the middle of the nearest cell where one can stand; none if the map has no such cell.
std::optional<Vec2> findNearestAttainable(Vec2 point);
