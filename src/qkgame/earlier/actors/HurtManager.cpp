#include "qkgame/earlier/actors/HurtManager.h"

namespace earlier {

void doArenaHurtEffect(Role&, Vec2, BattleDefine::AttackerType, BattleDefine::BattleHurtType, std::int64_t,
                       engine::Node&) {}

}
