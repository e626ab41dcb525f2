#pragma once
// Screens for certain kinds of dungeons. Dup::ShowDupByType opens their pages in the dungeon window.

#include "core/frames/PageHost.h"
#include "modules/dup/Dup.h"
#include "modules/guild/DungeonScreen.h"

SCREEN(DupAdvanceUI);
SCREEN(DupStressRankUI);
PageKind guildDupPage();  // the guild dungeon's lobby as a page, for a window with tabs
SCREEN(GuildDupAwardTips, std::vector<GuildWaveAward> tiers);  // one wave's awards; the first needs the fewest members
SCREEN(DupPushUI, std::vector<DupDefine::UI_PUSH_TYPE> types);
SCREEN(dupTips, std::string text, int kind, float x, float y);  // kind: DupMultiTips or DupTeamTip
