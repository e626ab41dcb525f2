#pragma once
// Whom the main player may attack: the one rule behind taps, skills, auto-fight and the colours of bars, in both worlds.
// It goes by the kind of map, by his attack mode and by the sides that the two are on.

class ActorVo;

namespace AttackRules {

// `target` is a player, a monster, or a robot, which is fought as a player. With `showMsg`, some refusals are said. With
// `ignoreDeath`, he is judged as if he lived.
bool mayAttack(const ActorVo& target, bool showMsg = false, bool ignoreDeath = false);

// Around each shopkeeper and each laid table stands a crowd. A player whom he can't attack takes a tap only where nobody
// else stands behind him; and none in the race of the maze, where a finger means the way on.
bool isBystander(const ActorVo&);

bool isAllowedByMode(const ActorVo& player, bool showMsg = false);  // by the main player's attack mode alone
bool isOutOfReach(const ActorVo& monster);                          // it swims where nobody can get

}
