#pragma once
// World, elite and cross-server bosses. Damage and life are in hundredths of a percent of the boss's full life.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

constexpr int wholeShare = 10000;
constexpr int bossReliveWait = 5;  // seconds until a killed player revives; none with RELIVE_IN_PLACE

struct BossRefreshTime {
    int hour = 0, minute = 0;
    RECORD(hour, minute)
};

// ---- world and elite bosses

enum WorldBossLife : int { WORLD_BOSS_STATE_ALIVE, WORLD_BOSS_STATE_DEAD, WORLD_BOSS_STATE_AWAY };

struct WorldBossState {
    int bossTId = 0;
    WorldBossLife killed{};    // its state
    std::int64_t refTime = 0;  // when an elite boss respawns
    std::string killer = {};
    int full = 0;  // ignored
    RECORD(bossTId, killed, refTime, killer, full)
    bool operator==(const WorldBossState&) const = default;
};
struct SC_WORLD_BOSS_PANEL {  // sent after the login
    int hour = 0, minute = 0, second = 0;
    std::vector<BossRefreshTime> refreshTimeList;
    std::vector<WorldBossState> bossState;
    RECORD(hour, minute, second, refreshTimeList, bossState)
};
struct SC_UPDATE_BOSS_STATE {
    WorldBossState state;
    RECORD(state)
};
struct CS_WORLD_BOSS_ENTER {
    static constexpr PacketKind packetKind = ONCE;
    int bossTId = 0;
    RECORD(bossTId)
};
struct CS_WORLD_BOSS_LEAVE {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

struct SC_ELITE_BOSS_INFO {  // sent to players on the boss's map
    int bossTId = 0;
    WorldBossLife killed{};
    std::int64_t refTime = 0;
    std::string killer;
    RECORD(bossTId, killed, refTime, killer)
};
struct SC_ELITE_BOX_NUM {  // today's boxes: opened, and bought in addition
    int boxNum = 0, buynum = 0;
    RECORD(boxNum, buynum)
};
struct SC_ELITE_BOSS_REFRESH {
    int bossTId = 0;
    RECORD(bossTId)
};

// ---- the fight

struct BossHurt {
    int rank = 0;  // from 1
    PlayerId playerId{};
    std::string playerName, guildName;
    int hurt = 0;
    RECORD(rank, playerId, playerName, guildName, hurt)
};
struct SC_WORLD_BOSS_HURT_RANK {
    int bossTId = 0;
    std::vector<BossHurt> list;
    int remainHP = 0;
    RECORD(bossTId, list, remainHP)
};
struct SC_WORLD_BOSS_MY_HURT {
    int hurt = 0;
    RECORD(hurt)
};
struct SC_WORLD_BOSS_BUFF {  // the shield of a boss, also of a cross-server boss
    int buffId = 0;
    std::int64_t max = 0, left = 0;
    RECORD(buffId, max, left)
};
struct SC_WORLD_BOSS_JOIN_AWARD {
    int bossTId = 0, rank = 0, awardId = 0;
    RECORD(bossTId, rank, awardId)
};
struct SC_PLAYER_DEAD_TIME {
    int seconds = 0;
    RECORD(seconds)
};

struct SC_BOSS_LAIR_CLOSES {    // world and cross-server bosses: then all players are moved out
    std::int64_t closesAt = 0;  // 0: it stays open
    RECORD(closesAt)
};

// ---- dice: each player may roll once, and the highest roll wins the award

struct SC_BEGIN_DICE {
    int awardId = 0, seconds = 0;
    RECORD(awardId, seconds)
};
struct CS_SHAKE_DICE {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    RECORD()
};
struct SC_SHAKE_DICE {
    bool isBest = false;
    int point = 0;
    RECORD(isBest, point)
};
struct SC_BEST_DICE {
    std::string playerName;
    int point = 0;
    RECORD(playerName, point)
};

// ---- the award pool, given out as a red packet

struct CS_REDENVELOPE_TIPS {
    RECORD()
};
struct SC_REDENVELOPE_TIPS {
    std::int64_t pool = 0;
    RECORD(pool)
};
constexpr int secondsToTheRedPacket =
    6;  // after a boss's death; by then the window with the player's awards has closed
struct SC_BEGIN_REDENVELOPE {
    std::int64_t id = 0, money = 0;
    int num = 0;
    RECORD(id, money, num)
};
struct SC_UPDATE_REDENVELOPE {
    std::int64_t remain = 0;
    int num = 0;
    std::string playerName;
    std::int64_t robNum = 0;  // money in this player's share
    RECORD(remain, num, playerName, robNum)
};
struct SC_GET_REDENVELOPE {
    std::int64_t money = 0;
    RECORD(money)
};

// ---- cross-server bosses

enum CrossBossLife : int { BOSS_STATE_NOT_REFRESH, BOSS_STATE_REFRESH, BOSS_STATE_DEAD };  // away, alive, dead

struct CrossBossState {
    int bossTId = 0;
    CrossBossLife killed{};  // its state
    std::int64_t refTime = 0;
    std::string killer = {};
    int full = 0;  // ignored
    RECORD(bossTId, killed, refTime, killer, full)
};
struct CS_CROSS_BOSS_PANEL {
    RECORD()
};
struct SC_CROSS_BOSS_PANEL {
    int hour = 0, minute = 0, second = 0;
    std::vector<BossRefreshTime> refreshTimeList;
    std::vector<CrossBossState> bossState;
    RECORD(hour, minute, second, refreshTimeList, bossState)
};
struct SC_CROSS_BOSS_INFO {
    int bossTId = 0;
    std::vector<BossHurt> list;
    int remainHP = 0;
    RECORD(bossTId, list, remainHP)
};
struct SC_CROSS_BOSS_MY_HURT {
    int hurt = 0;
    RECORD(hurt)
};
struct SC_CROSS_BOSS_ALL {
    int count = 0;
    RECORD(count)
};
