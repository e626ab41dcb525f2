#pragma once
// Older windows about the player's character and about another's, which nothing opens any more: see modules/char and
// modules/playerInfo.

#include "core/managers/UIManager.h"
#include "protocol/Ids.h"

SCREEN(OldCharUI, std::string pageName, int param);  // "char", "skill", "dress", "title", "neikung"
SCREEN(ShowInfoUI, PlayerId playerId);

// Without a name, opens the first open page. nullptr: the page is closed, and a message says so.
Panel* openOldCharUI(const std::string& pageName = {}, int param = 0);
