#pragma once
// The numbers that fly off fighters, and the names of some buffs. Damage by skills shows only if the main player
// attacks or is hit. At most two numbers appear per frame.

#include "platform/base/Geometry.h"
#include "protocol/BattleProtocol.h"

#include <vector>

namespace FlyTextUtil {

// `from` is where the attacker stands. The first function also serves monsters' hits.
void createPlayerFlyText(ActorId attacker, Vec2 from, const std::vector<SkillResult>& targets);
void createPetFlyText(ActorId owner, Vec2 from, const std::vector<SkillResult>& targets);
void createFabaoFlyText(ActorId owner, Vec2 from, const std::vector<SkillResult>& targets);
void createNotSkillFlyText(ActorId actor, const std::vector<Hurt>& hurts);
void createBuffFlyText(int buffId, Vec2 actorPosition);

void setMask(bool masked);  // true: no new numbers appear, while the device saves power
bool isMasked();
void update(float seconds);
void clear();

}
