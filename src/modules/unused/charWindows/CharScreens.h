#pragma once
// The older windows about the player's own character and about another's. Nothing in the game leads to them any more:
// see modules/char and modules/playerInfo.

#include "core/managers/UIManager.h"
#include "protocol/Ids.h"

SCREEN(OldCharUI, std::string pageName, int param);  // "char", "skill", "dress", "title", "neikung"
SCREEN(ShowInfoUI, PlayerId playerId);

// Without a name: the first open page. nullptr: it is closed, and the player is told.
Panel* openOldCharUI(const std::string& pageName = {}, int param = 0);
