#pragma once
// The players who have hit the main player in the last seconds. They look like enemies, and auto-fight hits back.

#include "protocol/BattleProtocol.h"

namespace Attackers {

void noteHits(ActorId attacker, const std::vector<SkillResult>& results);  // of any attack that the server reports
const std::vector<ActorId>& all();                                         // the latest first
bool isAttacker(ActorId player);
ActorId toHitBack();  // the latest who is near and may be attacked; None: nobody

}
