#pragma once
// The client's data is in guildInfo() (GuildInfo.h).

#include "core/managers/UIManager.h"
#include "protocol/GuildProtocol.h"
#include "qkgame/SceneEvents.h"

namespace Event {
struct GuildPanelOpen {};     // opens the guild's window, or the list of guilds to join
struct GuildWindowsClose {};  // other features close their windows for members

// ---- the player's own guild. When he loses it: GuildDissolution in SceneEvents.h
struct GuildLeft {};  // the player has left a guild, perhaps during a lost connection or for another one
struct SelfGuildInfoChange {};
struct GuildLvlChange {};
struct GuildPositionChange {};
struct GuildReputationChange {};
struct GuildBulltinChange {};
struct GuildAutoacceptChange {};
struct GuildFlagValueChange {};  // the guild's red dots
struct GuildTanHeInfoUpdate {};  // an impeachment of the master
struct GuildDemiseSuccess {};    // the player has handed the guild over

// ---- members and applicants
struct GuildMemberAdd {};
struct GuildMemberUpdate {
    PlayerId id{};  // None: all members
};
struct GuildMemberDelete {
    PlayerId id{};
};
struct GuildMasterChange {};
struct GuildDonateLogChange {};  // the members' donations of today
struct GuildApplyMyguildUpdate {};

// ---- other guilds
struct GuildListChange {
    int curPage = 1, maxPage = 1;
};
struct GuildOthersBulltin {
    GuildId id{};
};
struct GuildSelfApplyChange {
    GuildId id{};  // the guild that the player has just applied to; None: a new list of applications
};
struct GuildInviteChange {};

// ---- the guild's beast. state 0: it can be summoned; else the text with the reason
struct RefreshGuildBossUI {};
struct UpdateCallNormalGary {
    int state = 0;
};
struct UpdateCallSuperGary {
    int state = 0;
};
}

namespace GuildInterface {

bool getHasGuild();
std::int64_t getGuildAllSkillFight();

// Opens a page of the guild's window (GuildDefine::TabBar); empty: the first one.
void openGuildUIByType(const std::string& page = {});
void openGuildNoJoinUI();
bool openGuildDonatePanel();
void closeGuildUI();  // and all other windows that only members may see
void enterGuildHome();
// how long a new member must still wait for the guild's home; empty: it is open
std::string whyNoHomeYet();
void invite(PlayerId);  // into the player's own guild

bool checkInOpenTime();  // during the hours of the guild's beast

}

SCREEN(GuildFrameUI, std::string page);
SCREEN(GuildNoJoinWindowUI);
SCREEN(GuildInvitationListUI);
