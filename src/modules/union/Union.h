#pragma once
// The war of the two factions.

#include "config/FuncOpenDefine.h"
#include "core/game/BattleCodes.h"
#include "core/managers/UIManager.h"
#include "protocol/UnionProtocol.h"

namespace Union {

// The factions, under the names that the war gives them.
constexpr int UNION_NONE = BattleDefine::UNION_NIL, UNION_JUSTIC = BattleDefine::UNION_JUSTICE,
              UNION_EVIL = BattleDefine::UNION_EVIL;
inline constexpr int UNION_NAME[] = {100779, 100780};  // the texts with their names

// Without a page: its first one, "officer". The others are "battle", "military" and "talent".
void openUnionUI(std::string_view page = "");
bool isUnionBattleOpen();  // for the player; else he is told why not

void requestScoreRanks();  // of today, this week and the last

// Into the war; or, as the list of calls and links in the chat offer it, to who has called to arms.
// Tells him if he can't.
void reqEnterUnionBattle(GvgEntry type = GvgEntry::war, std::int64_t callId = 0);

std::string getPositionName(std::int64_t row);  // of gvg_position_cfg; empty without one

}

SCREEN(UnionDeadUI, std::string killerName);
