#pragma once
// Which way a skill's effects point, and where they strike. Angles are degrees, clockwise, with 0 upwards: their art
// points up, and is turned.

#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

class ActorSo;
namespace engine {
class Node;
}

namespace SkillEffectUtil {

float point2PointAngle(Vec2 from, Vec2 to);  // 0 to 360, but -90 for straight left
float directionAngle(int direction);         // the diagonals lie flat, as the ground is seen
float aimAngle(const ActorSo& caster);       // at his target, or else the way he looks
constexpr bool pointsLeft(float angle) { return angle > 180 || angle < 0; }

ActorSo* findActor(ActorId id);          // null where he isn't on the map
float hitHeight(const ActorSo& target);  // over his feet; 0 while he isn't drawn

// Covers the window for so long. It comes and goes softly: a fight has many of them, and hard changes would dazzle.
void coverWindow(engine::Node& screen, Color color, int z, float seconds);

}
