#pragma once
// Auto-fight while the player is offline. It uses up time that cards add.

#include "core/net/Packet.h"

constexpr std::int64_t secondsOfCard = 7200, maxOfflineSeconds = 43200;

struct HangUpReward {
    int itemId = 0;
    std::int64_t cnt = 0;
    RECORD(itemId, cnt)
};
struct SC_OFFLINE_MONSTER_INFO {
    std::int64_t gotOfflineTime = 0;       // seconds of auto-fight, in total
    int killMonsterCount = 0;              // in total
    std::int64_t restGJTime = 0;           // seconds left
    int GJScene = 0;                       // the map where the awards below were earned
    std::int64_t GJTime = 0;               // seconds of auto-fight for these awards
    int GJKill = 0;                        // kills for these awards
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
