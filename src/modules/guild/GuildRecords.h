#pragma once

#include "modules/guild/GuildServer.h"

namespace server {

struct Guilds {
    std::int64_t lastId = 1000;
    std::vector<Guild> list;
    bool hasResidentGuilds = false;  // the bots have founded their guilds
    RECORD(lastId, list, hasResidentGuilds)
};

struct GuildLife {  // a player's data
    int day = 0;
    bool hasWelfare = false;           // taken today
    std::int64_t leftAt = 0;           // when the player last left a guild
    std::vector<GuildId> invitations;  // not answered yet
    std::vector<GuildId> refusedBy;    // guilds that didn't want the player
    void newDay() { hasWelfare = false; }
    RECORD(day, hasWelfare, leftAt, invitations, refusedBy)
};

void tellOwnGuild(Player&);
SC_DEVOTE_LOG devoteLogOf(const Guild&);  // today's donations of the members
void addBotDonations(Game&, Guild&);      // donations of bots, once a day
void tellOfMember(Player&);               // sends all members the data of a new or changed member
void tellDetails(Game&, Guild&);
GuildMemberEntry memberEntryOf(Player&, const GuildMember&);
Guild& newGuild(Game&, const std::string& name);   // without members
void createBotGuilds(Game&);                       // does nothing after the first call
void letBotsApply(Player& founder, const Guild&);  // bots apply within a minute
GuildInvitation invitationTo(Game&, const Guild&);
Player* leadingBot(Game&, const Guild&);  // a master or deputy who is a bot and present; nullptr: none

template <Record Packet> void tellOfficers(Game& game, const Guild& guild, const Packet& packet) {
    for (Player* member : membersOf(game, guild)) {
        if (isGuildOfficer(*member)) member->send(packet);
    }
}

}
