#pragma once
// Heroes fight on while their players are away, for as long as their hang-up time lasts.

#include "core/net/Packet.h"

constexpr std::int64_t secondsOfCard = 7200, maxSeconds = 43200;  // of hang-up time

struct HangUpReward {
    int itemId = 0;
    std::int64_t cnt = 0;
    RECORD(itemId, cnt)
};
struct SC_OFFLINE_MONSTER_INFO {
    std::int64_t gotOfflineTime = 0;  // seconds fought offline, and kills, in all
    int killMonsterCount = 0;
    std::int64_t restGJTime = 0;  // seconds that he still may
    int GJScene = 0;              // the last time: where, how long, how many kills
    std::int64_t GJTime = 0;
    int GJKill = 0;
    std::vector<HangUpReward> rewardList;  // what waits to be taken
    RECORD(gotOfflineTime, killMonsterCount, restGJTime, GJScene, GJTime, GJKill, rewardList)
};
struct CS_OFFLINE_MONSTER_DRAW {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    RECORD()
};

// Experience for the time offline alone.
struct SC_OFFLINE_EXP_INFO {
    std::int64_t offlineTime = 0, offlineExp = 0;
    RECORD(offlineTime, offlineExp)
};
struct CS_GAIN_OFFLINE_EXP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
