#pragma once
// The players who have hit the main player in the last seconds. They look like enemies, and auto-fight hits back.

#include "protocol/BattleProtocol.h"

namespace Attackers {

// The main player pursues no attacker farther than this, such as one who has revived at home.
constexpr float near = 400;
// In a battle he fights other players who are this near, although nobody has hit him yet.
constexpr float onTheWay = 250;

void noteHits(ActorId attacker, const std::vector<SkillResult>& results);  // of any attack that the server reports
const std::vector<ActorId>& all();                                         // the latest first
bool isAttacker(ActorId player);

}
