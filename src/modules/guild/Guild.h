#pragma once
// What other features may ask of guilds.
// All that the client knows of them, such as members, level and reputation, is in guildInfo() (GuildInfo.h).

#include "core/managers/UIManager.h"
#include "protocol/GuildProtocol.h"
#include "qkgame/SceneEvents.h"

namespace Event {
struct GuildPanelOpen {};     // asks for the guild's window, or for the list of guilds to join
struct GuildWindowsClose {};  // all that only members see is to close

// ---- the player's own guild. GuildDissolution tells that he is in none any more.
struct SelfGuildInfoChange {};  // the server has told of it
struct GuildLvlChange {};
struct GuildPositionChange {};  // his own
struct GuildReputationChange {};
struct GuildBulltinChange {};
struct GuildAutoacceptChange {};
struct GuildFlagValueChange {};  // red dots
struct GuildTanHeInfoUpdate {};  // an impeachment of the master
struct GuildDemiseSuccess {};    // he has handed it over

// ---- its members, and who wants to be one
struct GuildMemberAdd {};
// None: the whole list has been told.
struct GuildMemberUpdate {
    PlayerId id{};
};
struct GuildMemberDelete {
    PlayerId id{};
};
struct GuildMasterChange {};
struct GuildDonateLogChange {};  // what they have given today
struct GuildApplyMyguildUpdate {};

// ---- other guilds
struct GuildListChange {
    int curPage = 1, maxPage = 1;
};
struct GuildOthersBulltin {
    GuildId id{};
};
// The guild that he has just applied to; None: the whole list has been told.
struct GuildSelfApplyChange {
    GuildId id{};
};
struct GuildInviteChange {};

// ---- the guild's beast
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

// The guild's window on one of its pages (GuildDefine::TabBar); empty: the first. He is told if he has no guild.
void openGuildUIByType(const std::string& page = {});
void openGuildNoJoinUI();
void openGuildDonatePanel();
void closeGuildUI();  // with all else that only members see
void enterGuildHome();
std::string whyNoHomeYet();  // who has left a guild waits some hours for the next one's home; "": he doesn't
void invite(PlayerId);       // into the player's own guild

bool checkInOpenTime();  // the hours of the guild's beast

}

SCREEN(GuildFrameUI, std::string page);
SCREEN(GuildNoJoinWindowUI);
SCREEN(GuildInvitationListUI);
