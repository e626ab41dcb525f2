#pragma once
// The screens that belong to single kinds of dungeons. Their pages in the dungeon window are reached through
// Dup::ShowDupByType.

#include "core/frames/PageHost.h"
#include "modules/dup/Dup.h"
#include "modules/guild/DungeonScreen.h"

SCREEN(DupAdvanceUI);
SCREEN(DupStressRankUI);
PageKind guildDupPage();                                       // the same, for a window with tabs
SCREEN(GuildDupAwardTips, std::vector<GuildWaveAward> tiers);  // of one wave, the easiest first
SCREEN(DupPushUI, std::vector<DupDefine::UI_PUSH_TYPE> types);
SCREEN(dupTips, std::string text, int kind, float x, float y);  // kind: DupMultiTips or DupTeamTip
