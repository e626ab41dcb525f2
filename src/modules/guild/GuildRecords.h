#pragma once
// For the files of the guilds' own server.

#include "modules/guild/GuildServer.h"

namespace server {

struct Guilds {
    std::int64_t lastId = 1000;
    std::vector<Guild> list;
    bool hasResidentGuilds = false;
    RECORD(lastId, list, hasResidentGuilds)
};

struct GuildLife {  // a player's
    int day = 0;
    bool hasWelfare = false;              // today's
    std::int64_t leftAt = 0, seenAt = 0;  // when he last left a guild, and the game
    std::vector<GuildId> invitations;     // that he hasn't answered
    void newDay() { hasWelfare = false; }
    RECORD(day, hasWelfare, leftAt, seenAt, invitations)
};

void tellOwnGuild(Player&);
SC_DEVOTE_LOG devoteLogOf(const Guild&);  // what its members have given today
void letMatesGive(Game&, Guild&);         // bots do, each day anew
void tellOfMember(Player&);               // to all members: he is new, or has changed
void tellDetails(Game&, Guild&);          // of the guild, to all members
GuildMemberEntry memberEntryOf(Player&, const GuildMember&);
Guild& newGuild(Game&, const std::string& name);   // still without members
void foundBotGuilds(Game&);                        // once; after it, all guilds are there
void letBotsApply(Player& founder, const Guild&);  // within a minute
GuildInvitation invitationTo(Game&, const Guild&);
Player* leadingBot(Game&, const Guild&);  // the master or his deputy, if one who is there is a bot

template <Record Packet> void tellOfficers(Game& game, const Guild& guild, const Packet& packet) {
    for (Player* member : membersOf(game, guild)) {
        if (isGuildOfficer(*member)) member->send(packet);
    }
}

}
