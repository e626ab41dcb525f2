#pragma once
// Path finding on the current map. The scene model gives the finder each map that is entered.

#include "core/Kept.h"
#include "core/game/FindPath.h"

inline FindPath& findPathUtil() { return kept<FindPath>(); }

// The main player's path to a point, or to within `radius` of it, in straight lines as long as the ground allows. It
// begins where he stands. If a jump was cut short and he stands on blocked ground, he leaves that first. Without
// `mayJump` he stays in his area.
FindPath::Path findWay(Vec2 from, Vec2 to, float radius = 0, bool mayJump = true);

// The point itself, or the middle of the nearest cell where one can stand; none if the map has no such cell.
std::optional<Vec2> findNearestAttainable(Vec2 point);
