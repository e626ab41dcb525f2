#pragma once
// Auto-fight. Five times a second it chooses or keeps a target, and attacks or gathers it. If no target is left, it
// walks to where monsters are. Two taps on the ground stop it; after an interruption it resumes (qkgame/Pursuits.h).
// Features use modules/onHook.

#include "protocol/Ids.h"
#include "qkgame/model/OnHookModel.h"

class ActorOwner;
class Client;
class CollectDropVo;
class ObjectVo;

namespace OnHookController {

void init(Client& client, void (*step)());  // `step`: the one below, or the earlier world's
void step();                                // for the newer world

// With a delay of 0 the first step is taken at once. If auto-fight runs already, only its targets change. Without
// `setFlag` it runs, but getIsAutoBattle() says no.
void startOnHook(std::optional<double> delay = {}, HookTargets targets = {HookTarget{}}, bool setFlag = true);
void startHookByCondition();                                // attacks or gathers the targets that this kind of map has
void startUnlessStopped(std::optional<double> delay = {});  // unless the player has stopped auto-fight on this map
void stopOnHook();
void pause();              // auto-fight resumes once nothing interrupts the hero
void showAsOn();           // auto-fight is on, but the hero finishes something else first
void hold();               // auto-fight stays on, but takes no steps while the hero finishes something else
void goOnAlone();          // nothing else is left to do: if auto-fight is on, it becomes the hero's pursuit
void enforceOnHookOnce();  // takes a step at once

bool getIsAutoBattle();
bool isActive();       // also while it only gathers
bool isActing();       // takes steps, which it doesn't while the hero finishes something else first
bool fightsPlayers();  // looks for enemy players, too, as in battles
const HookTargets& getTargetTypeList();
int getTargetMonTid();  // row of the monsters or things that it looks for now; 0: all
bool canHuntHere(const HookTargets& targets);
// Whether auto-fight drops the player's target when it begins. It does if he has left the target behind, or if he only
// wants to gather other things.
bool isUnwantedTarget(const ObjectVo& target);
// In a battle, auto-fight turns to a player who attacks the hero, or whom he meets on his way, before it goes on with
// other targets. But if the player himself has chosen the target, or has ordered the hero to walk away, he doesn't turn
// round. In a chariot he doesn't either: it destroys towers fast, and hardly hurts players. None: no such player.
ActorId playerToFightFirst(const ActorOwner& hero, ActorId target);
bool mayGather(const CollectDropVo& thing);  // auto-fight gathers it, too. It leaves other things to the player
void onGatherRequest();                      // call it after sending one: auto-fight waits for the answer
bool awaitsGathering();
// Call it when no target is left: the player goes to the next auto-fight spot or waits here, or auto-fight stops.
void searchFurther(const Call<void()>& goToNextSpot);
// False: the spot is beside an exit, and a change of map would close the player's open window.
bool mayWalkTo(Vec2 autoFightSpot);
bool wouldJumpIntoExit(Vec2 landing);  // always false without auto-fight

// Attacks or gathers the main player's target, also without auto-fight. False: he has no target that he may attack, or
// no skill is ready.
bool tryAutoSkillOnce();

}
