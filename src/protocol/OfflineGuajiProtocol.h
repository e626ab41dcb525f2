#pragma once
// Auto-fight while the player is offline. It uses up time that cards add.

#include "core/net/Packet.h"

constexpr std::int64_t secondsOfCard = 7200, maxSeconds = 43200;  // seconds that a card adds, and their maximum

struct HangUpReward {
    int itemId = 0;
    std::int64_t cnt = 0;
    RECORD(itemId, cnt)
};
struct SC_OFFLINE_MONSTER_INFO {
    std::int64_t gotOfflineTime = 0;  // total seconds of offline auto-fight, and total kills
    int killMonsterCount = 0;
    std::int64_t restGJTime = 0;  // seconds that are left
    int GJScene = 0;              // the last time offline: map, seconds and kills
    std::int64_t GJTime = 0;
    int GJKill = 0;
    std::vector<HangUpReward> rewardList;  // awards that aren't claimed yet
    RECORD(gotOfflineTime, killMonsterCount, restGJTime, GJScene, GJTime, GJKill, rewardList)
};
struct CS_OFFLINE_MONSTER_DRAW {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    RECORD()
};

// Experience for the time offline, without fights.
struct SC_OFFLINE_EXP_INFO {
    std::int64_t offlineTime = 0, offlineExp = 0;
    RECORD(offlineTime, offlineExp)
};
struct CS_GAIN_OFFLINE_EXP {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
