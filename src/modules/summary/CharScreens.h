#pragma once
// The older windows about the player's own character and about another's. Nothing in the game leads to them any more:
// see modules/char and modules/playerInfo. A page of the first that nobody has added has no tab:
//     addCharPage("neikung", pageKind<LuoMoUI>("luomo/LuoMoUISkin"), LuoMo::checkRedNotice);

#include "core/frames/PageHost.h"
#include "core/managers/UIManager.h"
#include "protocol/Ids.h"

SCREEN(OldCharUI, std::string pageName, int param);  // "char", "skill", "dress", "title", "neikung"
SCREEN(ShowInfoUI, PlayerId playerId);

// Without a name: the first page that is open. Nullptr, and the player is told, where it is closed.
Panel* openOldCharUI(const std::string& pageName = {}, int param = 0);
void addCharPage(const std::string& pageName, PageKind page, Call<bool()> showRedDot = {});
