#pragma once
// Auto-fight. Five times a second it keeps or chooses a target, attacks it with the first skill that is ready or
// gathers it, and walks to where monsters are when none is left. Two taps on the ground stop it; after an interruption
// the hero goes on with it (qkgame/Pursuits.h). Features go through modules/onHook.

#include "qkgame/model/OnHookModel.h"

class Client;
class ObjectVo;

namespace OnHookController {

void init(Client& client, void (*step)());  // what the player does next, in the world that is shown
void step();                                // in this one

// With a delay of 0 the first step is taken at once. Called while it runs, it only changes what it is after.
// Without `setFlag` it runs, but doesn't count as running.
void startOnHook(std::optional<double> delay = {}, HookTargets targets = {HookTarget{}}, bool setFlag = true);
void startHookByCondition();                             // after whatever this map is about
void beginFightOfMap(std::optional<double> delay = {});  // unless he has stopped it here
void stopOnHook();
void pause();              // he goes on once he can
void adopt();              // it runs, and he is at nothing that would go on with it: now he is
void enforceOnHookOnce();  // a step, now

bool getIsAutoBattle();
bool isActive();  // also where it only gathers
const HookTargets& getTargetTypeList();
int getTargetMonTid();  // the monsters that it is limited to; 0: all
bool canHuntHere(const HookTargets& targets);
bool isInTheWay(
    const ObjectVo& target);          // he fought or gathered it before, and has now been sent to gather other things
bool seeksOn();                       // now that nobody is left whom it is after; else he waits here, or it has ended
bool setsOutFor(Vec2 autoFightSpot);  // false: it lies at an exit, and the new map would close the window that he uses
bool stopsBeforeTheExit();            // he has opened that window on his way
bool wouldLeapOut(Vec2 landing);      // off the map on which he fights by himself

// Attacks or gathers the main player's target, whether auto-fight runs or not. False: there is nothing to do that with.
bool tryAutoSkillOnce();

}
