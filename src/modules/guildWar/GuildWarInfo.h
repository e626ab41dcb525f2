#pragma once
// The data stays until the client ends.

#include "core/Kept.h"
#include "core/base/Panel.h"
#include "core/utils/Clock.h"
#include "protocol/GuildWarProtocol.h"

#include <array>
#include <optional>

namespace Event {
struct GuildWarPanelUpdate {};
struct GuildWarBuffUpdate {};
struct GuildWarInfoUpdate {
    bool hasChangedHands;  // the boss has a new owner since the last packet
};
struct GuildWarTop10Update {};
struct GuildWarMyInfoUpdate {};
struct GuildBossrankUpdate {};
struct GuildWarBossHurtUpdate {};
}

class GuildWarInfo {
public:
    struct Panel {
        std::string guildName, roleName;
        std::vector<GuildWarRoomEntry> rooms;  // sorted by their number
        int lastRoomIndex = 1;                 // position of the room chosen last
    } panel_info;
    void synPanelInfo(const SC_GUILD_WAR_PANEL& packet);
    const GuildWarRoomEntry* chosenRoom() const { return roomAt(panel_info.lastRoomIndex); }
    const GuildWarRoomEntry* roomAt(int place) const;  // `place` counts from 1; nullptr: there is no such room

    std::array<GuildWarBuff, GUILD_WAR_BUFFS> boss_buff;
    GuildWarHolder boss_info;
    GuildWarBossHurt boss_hurt_info;
    GuildWarRanking top10, boss_rank;
    SC_GUILD_WAR_MY_INFO my_info;
    SC_GUILD_WAR_POINTLIST point_list;
    std::optional<ServerTime> getActivityEndTime() const;

    bool isFirstInfo = true;  // no data of the boss's owner has arrived since the player entered
};

inline GuildWarInfo& guildWarInfo() { return kept<GuildWarInfo>(); }
