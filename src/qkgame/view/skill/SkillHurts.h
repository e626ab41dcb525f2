#pragma once
// How a skill's targets react to its hit

#include "protocol/BattleProtocol.h"

class ActorSo;

namespace SkillHurts {

using Reaction = void (*)(const ActorSo& attacker, ActorSo& target, const SkillResult& result);

// Monsters are pushed back. If the main player attacks, the target shows a spark, and all but bosses flash.
void plainHit(const ActorSo&, ActorSo&, const SkillResult&);
void skillHit(const ActorSo&, ActorSo&, const SkillResult&);  // monsters are pushed back; all but bosses flash
// Shows a spark if the pet is the main player's, even on killed targets.
void petHit(const ActorSo&, ActorSo&, const SkillResult&);
void magicWeaponHit(const ActorSo&, ActorSo&, const SkillResult&);  // only killed monsters react

}
