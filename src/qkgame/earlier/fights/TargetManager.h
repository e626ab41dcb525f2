#pragma once
// Whom the main player of the earlier world goes for, and whom his skills hit. Whom he may attack, model/AttackRules.h
// says.

#include "protocol/Ids.h"
#include "qkgame/define/ObjectConsts.h"
#include "qkgame/model/vo/MonsterVo.h"

namespace earlier {

class CollectThing;
class Obj;
class Role;

namespace TargetManager {

bool checkIsTargetCanAttack(const Obj& target, bool showMsg = false);  // why not, is said where one asks for it

Obj* getNearest(ObjectType kind, int configId = 0);  // that may be attacked or gathered; of any row, or of that one
CollectThing* getNearestGift();                      // what auto-fight gathers by itself, such as a box from heaven
Obj* getTabTarget();                                 // one of those around him, mostly another one than before

std::vector<Role*> getTargetList(int skillId);  // his target first
Vec2 pointAhead(float distance);                // the way he looks

}
}
