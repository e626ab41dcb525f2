#pragma once
// The direction of a skill's effects, and where they hit. Angles are degrees, clockwise, with 0 upwards.

#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

class ActorSo;
struct SkillRow;
namespace engine {
class Node;
}

namespace SkillEffectUtil {

float point2PointAngle(Vec2 from, Vec2 to);  // 0 to 360, but -90 for straight left
float directionAngle(int direction);         // the diagonals are flatter, as the ground is seen at a slant
float aimAngle(const ActorSo& caster);       // towards the caster's target, or else straight ahead
constexpr bool pointsLeft(float angle) { return angle > 180 || angle < 0; }

// How long marked ground waits until it bursts. On a slow line, the server hears of the player's steps late. So the ground
// bursts earlier on the screen, and a player who has left it by then isn't hit.
float secondsToBurst(const SkillRow& trap);

ActorSo* findActor(ActorId id);
float hitHeight(const ActorSo& target);  // above the feet; 0 while the target isn't drawn

// The cover fades in and out: hard changes would dazzle.
void coverWindow(engine::Node& screen, Color color, int z, float seconds);
void addSkillName(engine::Node& seal, const std::string& name);

}
