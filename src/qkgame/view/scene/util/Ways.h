#pragma once
// The path finder's answers for the current map, as paths that an actor can walk.

#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

MovePath walkPath(const FindPath::Path& way);
Vec2 findRockerStep(Vec2 from, Vec2 aim);  // along a wall that is in the way; `from` where there is no step
MovePath flightPath(Vec2 from, Vec2 to);
