#pragma once
// Whom the main player may attack, and whom he goes for: the nearest, the next for the button that changes the target,
// the one for auto-fight, and all whom a skill hits.
//     AttackRules.cpp   may he?
//     TargetSearch.cpp  whom?

#include "protocol/Ids.h"
#include "qkgame/define/ObjectConsts.h"

#include <span>
#include <vector>

class BaseSo;

namespace TargetController {

// ---- The one rule behind taps, skills, the colours of bars and auto-fight. With `showMsg`, some refusals are said.
bool checkIsTargetCanAttack(const BaseSo& target, bool showMsg = false, bool ignoreDeath = false);
bool isAttackableType(const BaseSo& target);  // a monster, a player, or something to gather
bool checkHeroIsCanAttack(const BaseSo& target, bool showMsg = false, bool ignoreDeath = false);
bool checkMonsterIsCanAttack(const BaseSo& target, bool ignoreDeath = false);
bool checkIsCanBePKByPKModel(const BaseSo& player, bool showMsg = false);  // by the main player's attack mode alone
bool isOutOfReach(const BaseSo& target);                                   // it swims where nobody can get

// ---- Searches. Distances are those along the two axes together.
struct Found {
    BaseSo* so = nullptr;
    float distance = 999999;
};

BaseSo* getNearestTarget(float range);            // a monster
std::vector<ActorId> getTargetList(int skillId);  // his target first, if the skill reaches it
BaseSo* getTabTarget(std::span<const ObjectType> kinds);

// The nearest of a kind that may be attacked; with a `configId`, only of that row of the table monster.
Found searchTarget(ObjectType kind, int configId = 0);
Found getOnHookTarget(ObjectType kind, int configId = 0);  // the same, but in the open now and then any that is near
Found checkSpecialCollect();                               // the nearest thing that auto-fight gathers on its way

}

namespace FightSkillController {

float getSkillRange(int skillId);  // pixels; 0 for an unknown one

}
