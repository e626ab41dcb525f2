#pragma once
// The war of the two factions.

#include "core/game/MapConsts.h"
#include "core/managers/UIManager.h"

namespace Union {

constexpr bool isInUnionBattleMap(BattleDefine::MapType type) {
    using namespace BattleDefine;
    return type == MAP_UNION_BATTLE_JUSTICE || type == MAP_UNION_BATTLE_EVIL || type == MAP_UNION_BATTLE;
}

}

SCREEN(UnionDeadUI, std::string killerName);
