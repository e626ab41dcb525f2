#pragma once
// Whom the main player of the earlier world may attack, and whom his skills hit.
// With `showMsg`, some refusals are said.

#include "protocol/Ids.h"
#include "qkgame/define/ObjectConsts.h"
#include "qkgame/model/vo/MonsterVo.h"

namespace earlier {

class CollectThing;
class Obj;
class Role;

namespace TargetManager {

bool checkIsTargetCanAttack(const Obj& target, bool showMsg = false);
bool checkHeroIsCanAttack(const ActorVo& hero, bool showMsg);  // players, and the robots that stand for them
bool checkMonsterIsCanAttack(const MonsterVo& monster, bool showMsg);

Obj* getNearest(ObjectType kind, int configId = 0);  // that may be attacked or gathered; of any row, or of that one
CollectThing* getNearestGift();                      // what auto-fight gathers by itself, such as a box from heaven
Obj* getTabTarget();                                 // one of those around him, mostly another one than before

std::vector<Role*> getTargetList(int skillId);  // his target first
Vec2 pointAhead(float distance);                // the way he looks

}
}
