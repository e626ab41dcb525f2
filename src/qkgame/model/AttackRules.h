#pragma once
// Decides which actors the main player may attack, in both worlds: by the kind of map, the attack mode and both sides.

#include "platform/base/Geometry.h"

class ActorVo;
class MonsterVo;
class ObjectVo;

namespace AttackRules {

// `target` is a player, a monster, or a robot, which counts as a player.
bool mayAttack(const ActorVo& target);
bool mayAttackOrSay(const ActorVo& target);  // a message explains some refusals
bool isEnemy(const ActorVo& target);         // mayAttack(), but dead targets count as if they lived

void sayIfForOtherSex(const MonsterVo& monster);  // tells the player that only the other sex can hurt it

// A player who can't be attacked. Crowds stand around shops and feast tables, so a tap on a bystander goes to the
// monster, NPC or thing behind him, if there is one. In the maze race he never takes a tap.
bool isBystander(const ActorVo&);

bool isAllowedByMode(const ActorVo& player);  // by attack mode and safe areas alone
bool isOutOfReach(const ActorVo& monster);    // the monster swims where nobody can go

// True on an open map if the player has left his selected target, by a walk or a jump, until it was off the screen. Auto-fight
// and skills then choose a new target, so that he doesn't run back. An enemy player who flees isn't left behind.
bool isLeftBehind(const ObjectVo& target);
// Call it when the player jumps by hand. Returns true if the jump leads away from his target.
bool noteJump(Vec2 landing, const ObjectVo& target);

}
