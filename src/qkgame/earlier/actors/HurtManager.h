#pragma once
// The numbers that fly off actors who are struck.

#include "qkgame/define/FightDefine.h"

#include "platform/engine/Node.h"

namespace earlier {

class Role;

// Flies away from the attacker, on that layer at once.
void doArenaHurtEffect(Role& target, Vec2 attacker, BattleDefine::AttackerType kind, BattleDefine::BattleHurtType type,
                       std::int64_t value, engine::Node& layer);

}
