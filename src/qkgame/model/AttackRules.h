#pragma once
// Decides which actors the main player may attack, in both worlds: by the kind of map, the attack mode and both sides.

class ActorVo;
class ObjectVo;

namespace AttackRules {

// `target` is a player, a monster, or a robot, which counts as a player. With `showMsg`, a message explains some
// refusals. With `ignoreDeath`, a dead target is judged as if it lived.
bool mayAttack(const ActorVo& target, bool showMsg = false, bool ignoreDeath = false);

// A player who can't be attacked. Crowds stand around shops and feast tables, so a bystander takes taps only if no
// figure is behind him, and in the maze race none at all.
bool isBystander(const ActorVo&);

bool isAllowedByMode(const ActorVo& player, bool showMsg = false);  // by attack mode and safe areas alone
bool isOutOfReach(const ActorVo& monster);                          // the monster swims where nobody can go

// On an open map, the player has gone away until his selected target was off the screen. If he starts auto-fight or
// uses a skill now, another one is taken, so that it doesn't lead him back.
bool isLeftBehind(const ObjectVo& target);

}
