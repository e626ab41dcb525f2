#pragma once
// How the main player fights and gathers: he approaches the target, and attacks until it is dead.
//     Fights.cpp         the main player's attacks
//     BattleManager.cpp  the server's packets about everybody's attacks
//     AutoFight.cpp      one step of auto-fight

#include "core/net/Network.h"
#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

#include <optional>

namespace earlier {

class CollectThing;
class Obj;
class Role;

namespace Fights {

void attack(Obj& target);  // call it after a tap on the target
void gather(CollectThing& thing);
void breakOffGathering();          // does nothing if the player isn't gathering
void playerUseSkill(int skillId);  // approaches the target first
// For a skill's button: without a target, takes the nearest monster in reach, and attacks until it is dead.
void attackWith(int skillId);
// The first ready skill of auto-fight. While the player has another figure, only that figure's skill counts.
std::optional<int> getReadySkill();
bool tryAttack();  // attacks once if a skill is ready. False: there is no target to attack

void startAutoAttTarget();  // attacks until the target is dead
void stopAutoAttTarget();
void onFrame(float seconds);

void showSkill(int skillId, Role& caster, std::vector<Role*> targets, std::optional<Vec2> aim = {});

void autoFightStep();
void routePackets();

}
}
