#pragma once
// The area that a boss is about to hit. The server hits those who are in it, and auto-fight keeps out of it.

#include "config/SkillRow.h"
#include "qkgame/define/BattleDefine.h"

struct DangerZone {
    Vec2 middle;
    float radius = 0;
    double until = 0;  // when the hit comes, in the time of `timers`

    static DangerZone of(const SkillRow& skill, Vec2 middle, double now) {
        return {middle, float(skill.radius * BattleDefine::GRID_LENGTH), now + skill.sing_time / 1000.0};
    }
    // It is a circle on the ground, seen from above at a slant.
    bool contains(Vec2 at) const {
        constexpr float flatness = 0.55f;  // height / width of the ring that is painted there
        Vec2 away = at - middle;
        return Vec2{away.x, away.y / flatness}.length() <= radius;
    }
};
