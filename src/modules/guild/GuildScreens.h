#pragma once

#include "core/managers/UIManager.h"
#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

// A guild of the list, and the position in the window where it was tapped.
struct GuildChoice {
    GuildId id{};
    Vec2 at = {};
};
SCREEN(GuildControlUI, GuildChoice);
SCREEN(GuildCreateUI);
SCREEN(GuildApplyListUI);
SCREEN(GuildBulltinUI);
SCREEN(GuildPositionSetUI, PlayerId member);
SCREEN(GuildImpeachUI);
SCREEN(GuildDonateUI);
SCREEN(GuildSkillUI);
SCREEN(GuildRedpacketUI);
SCREEN(GuildBossFightUI);
SCREEN(GuildBossAwardTipsUI, int bossId);
