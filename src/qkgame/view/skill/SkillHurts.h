#pragma once
// How the targets of a skill take its blow. Each effect type has one of these ways.

#include "protocol/BattleProtocol.h"

class ActorSo;

namespace SkillHurts {

using Reaction = void (*)(const ActorSo& attacker, ActorSo& target, const SkillResult& result);

void plainBlow(const ActorSo&, ActorSo&, const SkillResult&);  // beaten back; the main player's spark and light them up
void skillBlow(const ActorSo&, ActorSo&, const SkillResult&);  // beaten back and lit up, whoever strikes
void petBlow(const ActorSo&, ActorSo&, const SkillResult&);    // the main player's spark, also on the slain
void weaponBlow(const ActorSo&, ActorSo&, const SkillResult&);  // only the slain fly away, as with all the others

}
