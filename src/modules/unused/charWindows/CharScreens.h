#pragma once
// Older windows about the player's and other characters. Nothing opens them: modules/char and modules/playerInfo have
// the current ones.

#include "core/managers/UIManager.h"
#include "protocol/Ids.h"

SCREEN(OldCharUI, std::string pageName, int param);  // "char", "skill", "dress", "title", "neikung"
SCREEN(ShowInfoUI, PlayerId playerId);

// Without a name, opens the first unlocked page. nullptr: the page is locked, and a message says so.
Panel* openOldCharUI(const std::string& pageName = {}, int param = 0);
