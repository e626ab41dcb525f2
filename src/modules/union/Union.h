#pragma once
// The war of the two factions.

#include "core/game/MapConsts.h"
#include "core/managers/UIManager.h"
#include "modules/funcOpen/FuncOpenDefine.h"
#include "protocol/UnionProtocol.h"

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

constexpr int UNION_NONE = 0, UNION_JUSTIC = 1, UNION_EVIL = 2;
inline constexpr int UNION_NAME[] = {100779, 100780};  // the texts with their names

constexpr bool isInUnionBattleMap(BattleDefine::MapType type) {
    using namespace BattleDefine;
    return type == MAP_UNION_BATTLE_JUSTICE || type == MAP_UNION_BATTLE_EVIL || type == MAP_UNION_BATTLE;
}

// Without a page: its first one, "officer". The others are "battle", "military" and "talent".
void openUnionUI(std::string_view page = "");
bool isUnionBattleOpen();  // for the player; else he is told why not

void requestScoreRanks();  // of today, this week and the last; the main screen calls it every ten seconds

// Into the war; or, as the list of calls and links in the chat offer it, to who has called to arms.
// Tells him if he can't.
void reqEnterUnionBattle(GvgEntry type = GvgEntry::war, std::int64_t callId = 0);

std::string getPositionName(std::int64_t row);  // of gvg_position_cfg; empty without one

}

SCREEN(UnionDeadUI, std::string killerName);
