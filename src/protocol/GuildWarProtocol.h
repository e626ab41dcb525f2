#pragma once
// Guilds fight over a boss in each room.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

// ---- the lobby

struct GuildWarRoomEntry {
    int roomID = 0;
    int state = 0;  // 1: closed
    RECORD(roomID, state)
};
struct CS_GUILD_WAR_PANEL {
    RECORD()
};
struct SC_GUILD_WAR_PANEL {
    std::string guildName, roleName;  // the last winner and its master; empty: no war yet
    std::vector<GuildWarRoomEntry> rooms;
    RECORD(guildName, roleName, rooms)
};
struct CS_GUILD_WAR_JOIN {
    static constexpr PacketKind packetKind = ONCE;
    int roomID = 0;
    RECORD(roomID)
};
struct CS_GUILD_WAR_LEAVE {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_GUILD_WAR_KICKOUT {
    RECORD()
};

// ---- the boss

struct GuildWarHolder {
    GuildId guildID{};
    std::string guildName, roleName;  // the guild that holds the boss, and its master; empty: none
    PlayerId masterID{};
    int masterX = 0, masterY = 0;  // the boss's position
    RECORD(guildID, guildName, roleName, masterID, masterX, masterY)
};
struct SC_GUILD_WAR_INFO {
    GuildWarHolder holder;
    RECORD(holder)
};

struct GuildWarHurt {
    std::string guildName;
    std::int64_t hurt = 0;
    RECORD(guildName, hurt)
};
struct GuildWarBossHurt {
    std::vector<GuildWarHurt> hurts;  // by guild, highest first
    std::int64_t totalHp = 100, totalHurt = 0;
    int rank = 1, guildRank = 1;
    RECORD(hurts, totalHp, totalHurt, rank, guildRank)
};
struct SC_GUILD_WAR_BOSS_HURT {
    GuildWarBossHurt data;
    RECORD(data)
};

// Each guild builds up a buff by gathering. `kind` 0 is that of the player's guild, 1 the highest of the others.
constexpr int GUILD_WAR_BUFFS = 2;
struct CS_GUILD_WAR_BUFF {
    static constexpr PacketKind packetKind = ONCE;
    int kind = 0;
    RECORD(kind)
};
struct GuildWarBuff {
    int level = 0;
    double attrOffset = 0;  // percent per level
    int resCount = 0, levelResCount = 0;
    RECORD(level, attrOffset, resCount, levelResCount)
};
struct SC_GUILD_WAR_BUFF {
    int kind = 0;
    GuildWarBuff buff;
    RECORD(kind, buff)
};

// ---- scores

struct SC_GUILD_WAR_MY_INFO {
    std::int64_t score = 0;
    int reward = 1;  // the player's next row of gang_hegemony_award
    int type = 0, count = 0;
    RECORD(score, reward, type, count)
};
struct SC_GUILD_WAR_POINTLIST {
    std::vector<std::string> guilds;
    std::int64_t score = 0;
    int roomID = 0;
    RECORD(guilds, score, roomID)
};

struct GuildWarRank {
    std::string guildName;
    std::int64_t score = 0;
    RECORD(guildName, score)
};
struct GuildWarRanking {
    int rank = 0;  // of the player's own guild
    std::int64_t score = 0;
    std::vector<GuildWarRank> allRanks;  // best first
    RECORD(rank, score, allRanks)
};
struct SC_GUILD_WAR_BOSSRANK {  // ranking of the current or last war
    GuildWarRanking ranking;
    RECORD(ranking)
};
struct CS_GUILD_WAR_TOP_10 {
    RECORD()
};
struct SC_GUILD_WAR_TOP_10 {  // ranking of the last war
    GuildWarRanking ranking;
    bool isTitle = false;
    RECORD(ranking, isTitle)
};

struct GuildWarGoods {
    int goodsID = 0;
    std::int64_t count = 0;
    RECORD(goodsID, count)
};
struct GuildWarResult {
    GuildId winner{};
    std::string first;  // the winner's name
    int roomID = 0;
    std::vector<GuildWarGoods> goods;  // items for the guild's rank
    int tiers = 0;                     // awards of gang_hegemony_award earned by the player's score
    std::int64_t score = 0, guildScore = 0;
    int rank = 0;  // of the player's guild
    RECORD(winner, first, roomID, goods, tiers, score, guildScore, rank)
};
struct SC_GUILD_WAR_RESULT {
    GuildWarResult result;
    RECORD(result)
};
