#pragma once
// How the targets of a skill take its hit. Each effect type has one of these ways.

#include "protocol/BattleProtocol.h"

class ActorSo;

namespace SkillHurts {

using Reaction = void (*)(const ActorSo& attacker, ActorSo& target, const SkillResult& result);

void plainHit(const ActorSo&, ActorSo&, const SkillResult&);   // beaten back; the main player's spark and light them up
void skillHit(const ActorSo&, ActorSo&, const SkillResult&);   // beaten back and lit up, whoever strikes
void petHit(const ActorSo&, ActorSo&, const SkillResult&);     // the main player's spark, also on the killed
void weaponHit(const ActorSo&, ActorSo&, const SkillResult&);  // only the killed fly away, as with all the others

}
