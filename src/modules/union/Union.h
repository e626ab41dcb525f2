#pragma once
// The war of the two factions.

#include "config/FuncOpenDefine.h"
#include "core/game/BattleCodes.h"
#include "core/managers/UIManager.h"
#include "protocol/UnionProtocol.h"

namespace Union {

constexpr int UNION_NONE = BattleDefine::UNION_NIL, UNION_JUSTIC = BattleDefine::UNION_JUSTICE,
              UNION_EVIL = BattleDefine::UNION_EVIL;
inline constexpr int UNION_NAME[] = {100779, 100780};  // the texts with their names

// An empty page opens the first one, "officer". The others are "battle", "military" and "talent".
bool openUnionUI(std::string_view page = "");  // or tells the player why not, and returns false
bool isUnionBattleOpen();                      // also outside its hours; if not open to the player, tells him why

void requestScoreRanks();  // today, this week and last week

// Enters the war, or answers a call to arms. If that isn't possible, tells the player why.
void reqEnterUnionBattle(GvgEntry type = GvgEntry::war, std::int64_t callId = 0);

std::string getPositionName(std::int64_t row);  // the name of a row in gvg_position_cfg; empty if there is none

}

SCREEN(UnionDeadUI, std::string killerName);
