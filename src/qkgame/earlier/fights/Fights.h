#pragma once
// How the main player of the earlier world fights and gathers: he closes in, strikes, and goes on striking.
//     Fights.cpp         him
//     BattleManager.cpp  what the server tells of everybody's hits
//     AutoFight.cpp      the step of auto-fight

#include "core/net/Network.h"
#include "protocol/Ids.h"

#include <optional>

namespace earlier {

class CollectThing;
class Obj;
class Role;

namespace Fights {

void attack(Obj& target);  // a tap on him
void gather(CollectThing& thing);
void breakOffGathering();          // if he is at it
void playerUseSkill(int skillId);  // on his target; he closes in first
void attackWith(int skillId);      // a skill's button: without a target on the nearest in reach; and on until it falls
std::optional<int> getReadySkill();  // the first of auto-fight's, or of his changed figure's
bool tryAttack();                    // his target, once. False: there is nothing to do that with

void startAutoAttTarget();  // until it falls
void stopAutoAttTarget();
void onFrame(float seconds);

void showSkill(int skillId, Role& caster, std::vector<Role*> targets, std::optional<Vec2> aim = {});

void autoFightStep();
void routePackets();

}
}
