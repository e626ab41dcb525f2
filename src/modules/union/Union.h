#pragma once
// The war of the two factions.

#include "core/game/MapConsts.h"
#include "core/managers/UIManager.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

// A boss or a city's flag, which the small maps mark.
struct DynamicMonster {
    int rawid = 0;  // of the table monster
    float posx = 0, posy = 0;
    int unionId = 0;  // whose flag it is
};

namespace Event {
struct UpdateDynamicMonster {
    std::vector<DynamicMonster> extMonserList;
};
// The player wants to answer a call to arms, or to send one.
struct UnionOpenCallAnswerUI {};
struct UnionOpenCallUI {};
}

namespace Union {

constexpr int UNION_JUSTIC = 1, UNION_EVIL = 2;
inline constexpr int UNION_NAME[] = {100779, 100780};  // the texts with their names

// Sends CS_GVG_SCORE_RANK for the rankings 1, 2 and 3 while the war is open; the main screen calls it every ten seconds.
inline void requestScoreRanks() {}  // Least answer: no server keeps them.

constexpr bool isInUnionBattleMap(BattleDefine::MapType type) {
    using namespace BattleDefine;
    return type == MAP_UNION_BATTLE_JUSTICE || type == MAP_UNION_BATTLE_EVIL || type == MAP_UNION_BATTLE;
}

// Least answer: the factions have no war and no offices yet.
inline void reqEnterUnionBattle(int /*type*/, std::int64_t /*callId*/) { say(LANG_FUNC_NOT_OPEN); }
inline std::string getPositionName(std::int64_t /*row*/) { return ""; }  // of gvg_position_cfg; empty without one

}

SCREEN(UnionDeadUI, std::string killerName);
