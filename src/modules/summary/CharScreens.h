#pragma once
// The player's own character, and a look at another's. Pages of the character window belong to other features, which
// add them in their lists; a page that nobody has added has no tab:
//     addCharPage("skill", pageKind<HeroSkillUI>("heroSkill/HeroSkillUISkin"), HeroSkill::getIsCanLevelSkill);

#include "core/frames/PageHost.h"
#include "core/managers/UIManager.h"
#include "protocol/Ids.h"

SCREEN(CharUI, std::string pageName, int param);  // "char", "skill", "dress", "title", "neikung"
SCREEN(ShowInfoUI, PlayerId playerId);

// Without a name: the first page that is open. Nullptr, and the player is told, where it is closed.
Panel* openCharUI(const std::string& pageName = {}, int param = 0);
void addCharPage(const std::string& pageName, PageKind page, Call<bool()> showRedDot = {});

void openShowInfoUI(PlayerId playerId);
void closeShowInfoUI();
