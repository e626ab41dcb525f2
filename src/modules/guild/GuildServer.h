#pragma once
// The guilds of the stand-in. Other features store their data for a guild in their own records, by its id.
//     if (Guild* guild = guildOf(player)) addReputation(player.game, *guild, 30);
// Tests may give a player a guild's id without a guild: then guildOf is nullptr, but he may use the guild chat.

#include "protocol/GuildProtocol.h"
#include "server/Game.h"

namespace server {

struct GuildMember {
    PlayerId id{};
    GuildPosition position = GUILD_POSITION_NORMAL;
    std::int64_t joinedAt = 0;
    std::int64_t contribution = 0, today = 0;  // earned in this guild: in all, and today
    std::int64_t awaySince = 0;                // since when a bot counts as offline; 0: it doesn't
    RECORD(id, position, joinedAt, contribution, today, awaySince)
};

struct GuildApplication {
    PlayerId id{};
    std::int64_t time = 0;
    RECORD(id, time)
};

// The members' tasks of today, which fill the red packet.
struct GuildPot {
    int donated = 0, quests = 0, feedings = 0;
    bool isSent = false;
    RECORD(donated, quests, feedings, isSent)
};

struct Guild {
    GuildId id{};
    std::string name, bulletin;
    int level = 1;
    std::int64_t funds = 0, reputation = 0;
    bool acceptsAll = false;  // applicants become members at once
    std::vector<GuildMember> members;
    std::vector<GuildApplication> applications;
    GuildImpeachment impeachment;
    GuildPot pot;
    int day = 0, kicksToday = 0;
    void newDay();
    RECORD(id, name, bulletin, level, funds, reputation, acceptsAll, members, applications, impeachment, pot, day,
           kicksToday)

    GuildMember* member(PlayerId);  // nullptr: that player isn't in this guild
    GuildMember& master();
    int maxMembers() const;
    bool isFull() const { return std::ssize(members) >= maxMembers(); }
};

// ---- finding guilds. Pointers are valid until a guild is founded or dissolved.
Guild* guildOf(const Player&);  // nullptr: the player has no guild
Guild* findGuild(Game&, GuildId);
std::vector<Guild*> guildsByRank(Game&);  // the strongest first
std::int64_t fightPowerOf(Game&, const Guild&);
std::vector<Player*> membersOf(Game&, const Guild&);  // also bots, and players who are offline
bool isAwayBot(const Player&);                        // a bot that counts as offline: asleep, or away for days
std::int64_t lastOnline(Player&);                     // when a player or bot who is offline now was last online

inline bool isGuildOfficer(const Player& player) {
    return player.data.guildPosition >= GUILD_POSITION_MAST && player.data.guildPosition <= GUILD_POSITION_ELDERS;
}

template <Record Packet> void tellGuild(Game& game, const Guild& guild, const Packet& packet) {
    for (Player* member : membersOf(game, guild)) member->send(packet);
}

// ---- what a guild owns. Its members are told of each change.
void addFunds(Game&, Guild&, std::int64_t more);  // raises the level when there is enough
void addReputation(Game&, Guild&, std::int64_t more);
bool payReputation(Game&, Guild&, std::int64_t price);  // false: the guild has too little

// Rewards a member with contribution to spend on guild skills, and the guild with funds and reputation.
void contribute(Player&, std::int64_t amount);

// ---- joining and leaving
void enterGuild(Player&, Guild&, GuildPosition position = GUILD_POSITION_NORMAL);
void leaveGuild(Player&);
void setGuildPosition(Player&, GuildPosition);

}
