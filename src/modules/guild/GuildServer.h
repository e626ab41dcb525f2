#pragma once
// The guilds of the stand-in. What another feature keeps for a guild (its beast, a siege) it keeps in a record of its
// own, by the guild's id:
//     if (Guild* guild = guildOf(player)) addReputation(player.game, *guild, 30);
// Tests may give a player the id of a guild that isn't there: then guildOf is nullptr, though he talks on its channel.

#include "protocol/GuildProtocol.h"
#include "server/Game.h"

namespace server {

struct GuildMember {
    PlayerId id{};
    GuildPosition position = GUILD_POSITION_NORMAL;
    std::int64_t joinedAt = 0;
    std::int64_t contribution = 0, today = 0;  // that he has ever earned here, and today
    std::int64_t awaySince = 0;                // a bot's who stays away; 0: he doesn't
    RECORD(id, position, joinedAt, contribution, today, awaySince)
};

struct GuildApplication {
    PlayerId id{};
    std::int64_t time = 0;
    RECORD(id, time)
};

// What all members do in a day for the guild's red packet.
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
    bool acceptsAll = false;  // who applies is a member at once
    std::vector<GuildMember> members;
    std::vector<GuildApplication> applications;
    GuildImpeachment impeachment;
    GuildPot pot;
    int day = 0, kicksToday = 0;
    void newDay();
    RECORD(id, name, bulletin, level, funds, reputation, acceptsAll, members, applications, impeachment, pot, day,
           kicksToday)

    GuildMember* member(PlayerId);  // nullptr: he is none
    GuildMember& master();
    int maxMembers() const;
    bool isFull() const { return std::ssize(members) >= maxMembers(); }
};

// ---- which there are. Pointers hold until a guild is founded or gives up.
Guild* guildOf(const Player&);  // nullptr: he is in none
Guild* findGuild(Game&, GuildId);
std::vector<Guild*> guildsByRank(Game&);  // the strongest first
std::int64_t fightOf(Game&, const Guild&);
std::vector<Player*> membersOf(Game&, const Guild&);  // bots and who is offline, too

inline bool isGuildOfficer(const Player& player) {
    return player.data.guildPosition >= GUILD_POSITION_MAST && player.data.guildPosition <= GUILD_POSITION_ELDERS;
}

template <Record Packet> void tellGuild(Game& game, const Guild& guild, const Packet& packet) {
    for (Player* member : membersOf(game, guild)) member->send(packet);
}

// ---- what it has. Its members are told of each change.
void addFunds(Game&, Guild&, std::int64_t more);  // levels rise by themselves
void addReputation(Game&, Guild&, std::int64_t more);
bool payReputation(Game&, Guild&, std::int64_t price);  // false: it hasn't that much, and keeps it

// What a member does for his guild: he may spend it on guild skills, and the guild's funds and reputation grow.
void contribute(Player&, std::int64_t amount);

// What members pay for in gold of either kind. False: he hasn't that much of both together, and keeps it.
bool payBoundGoldFirst(Player&, std::int64_t price);

// ---- coming and going
void enterGuild(Player&, Guild&, GuildPosition position = GUILD_POSITION_NORMAL);
void leaveGuild(Player&);
void setGuildPosition(Player&, GuildPosition);

}
