#pragma once
// Ways on the current map. The scene model gives the finder each map that is entered.

#include "core/Kept.h"
#include "core/game/FindPath.h"

inline FindPath& findPathUtil() { return kept<FindPath>(); }

// The main player's way to a point, or to within `radius` of it: in straight stretches, as long as the ground allows. It
// begins where he stands. Who has come down where nobody can stand, after a leap that was cut short, first leaves for
// where one can. Without `mayLeap` he stays in his area.
FindPath::Path findWay(Vec2 from, Vec2 to, float radius = 0, bool mayLeap = true);

// The point itself, or the middle of the nearest cell where one can stand; none on a map without any.
std::optional<Vec2> findNearestAttainable(Vec2 point);
