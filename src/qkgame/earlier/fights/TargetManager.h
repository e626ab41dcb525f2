#pragma once
// Selects targets for the main player and for his skills. model/AttackRules.h decides whom he may attack.

#include "protocol/Ids.h"
#include "qkgame/define/ObjectConsts.h"
#include "qkgame/model/vo/MonsterVo.h"

namespace earlier {

class CollectThing;
class Obj;
class Role;

namespace TargetManager {

bool checkIsTargetCanAttack(const Obj& target);
bool mayAttackOrSay(const Obj& target);

// The nearest object of that kind that may be attacked or gathered, and to which the player may go. `configId`: only of
// this table row; ignored for players.
Obj* getNearest(ObjectType kind, int configId = 0, bool (*mayGoTo)(const Obj&) = nullptr);
CollectThing* getNearestToGather();  // the nearest thing that auto-fight gathers
Obj* getTabTarget();                 // another target nearby; an attacker first

std::vector<Role*> getTargetList(int skillId);  // the selected target first
Vec2 pointAhead(float distance);

}
}
