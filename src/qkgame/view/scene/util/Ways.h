#pragma once
// The path finder's answers for the current map, as paths that an actor can walk.

#include "qkgame/view/scene/scene_objects/ActorSo.h"

struct Way {
    bool reaches = false;  // else it leads as near as one gets, or nowhere
    MovePath path;
};

// In straight stretches, as long as the ground allows. Who has come down where nobody can stand, after a leap that was
// cut short, first jumps to where one can.
Way findWay(Vec2 from, Vec2 to, float radius);
Vec2 findRockerStep(Vec2 from, Vec2 aim);  // along a wall that is in the way; `from` where there is no step
MovePath flightPath(Vec2 from, Vec2 to);
