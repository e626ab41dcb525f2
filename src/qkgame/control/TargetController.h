#pragma once
// Whom the main player goes for: the nearest, the next for the button that changes the target, the one for auto-fight,
// and all whom a skill hits. Whom he may attack, model/AttackRules.h says.

#include "protocol/Ids.h"
#include "qkgame/define/ObjectConsts.h"

#include <span>
#include <vector>

class BaseSo;

namespace TargetController {

// May he attack it, or gather it? With `showMsg`, some refusals are said.
bool checkIsTargetCanAttack(const BaseSo& target, bool showMsg = false, bool ignoreDeath = false);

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
