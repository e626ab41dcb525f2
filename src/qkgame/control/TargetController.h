#pragma once
// Chooses the main player's targets. model/AttackRules.h says whom he may attack.

#include "protocol/Ids.h"
#include "qkgame/define/ObjectConsts.h"

#include <span>
#include <vector>

class BaseSo;

namespace TargetController {

// May the main player attack or gather this target?
bool checkIsTargetCanAttack(const BaseSo& target);
bool mayAttackOrSay(const BaseSo& target);  // a message explains some refusals

// ---- Searches. Found::distance is the sum of the distances along both axes.
struct Found {
    BaseSo* so = nullptr;
    float distance = 999999;
};

BaseSo* getNearestTarget(float range);                    // a monster that the player may attack
std::vector<ActorId> getTargetList(int skillId);          // the player's target first, if the skill reaches it
BaseSo* getTabTarget(std::span<const ObjectType> kinds);  // an attacker first

// The nearest object of that kind to which auto-fight may go; with a `configId`, only of that row of the table monster.
Found searchTarget(ObjectType kind, int configId = 0);
// Like searchTarget(), but on open maps it sometimes picks a random target within reach of a dash.
Found getOnHookTarget(ObjectType kind, int configId = 0);
Found checkSpecialCollect();  // the nearest thing that auto-fight gathers on its way

}

namespace FightSkillController {

float getSkillRange(int skillId);  // pixels; 0 for an unknown skill

}
