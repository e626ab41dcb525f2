#pragma once
// The path finder's results for the current map, as paths that an actor can walk.

#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

MovePath walkPath(const FindPath::Path& way);
Vec2 findRockerStep(Vec2 from, Vec2 aim);  // slides along a wall that is in the way; `from` if there is no step
MovePath flightPath(Vec2 from, Vec2 to);
