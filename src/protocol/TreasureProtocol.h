/*
 * Carries digging for treasure between client and server: the state of the player's digging, the
 * use of a map and what it turned up, the purchase of maps, and the claim of the free daily one.
 * Using and buying are marked SPENDS, the free claim ONCE, and the server's error REFUSES.
 */
#pragma once

#include "core/net/Packet.h"
#include "protocol/Award.h"

struct CS_DIG_TREASURE_INFO {
    RECORD()
};
// The order gives the numbers in the packets, here 0 and 1, so a name inserted in front would
// change the meaning of a received awardStatus.
enum TreasureAwardStatus : int { TREASURE_AWARD_READY, TREASURE_AWARD_TAKEN };
struct SC_DIG_TREASURE_INFO {
    int mapId = 0, posx = 0, posy = 0;                        // where to dig; 0: not chosen yet
    int monster = 0, guide = 0, dayTimes = 0, weekTimes = 0;  // the client ignores these
    int awardStatus = TREASURE_AWARD_READY;                   // state of the free daily map
    int buyTimes = 0;                                         // maps bought today
    RECORD(mapId, posx, posy, monster, guide, dayTimes, weekTimes, awardStatus, buyTimes)
};
struct SC_DIG_TREASURE_TIME {
    std::int64_t endTime = 0;
    int count = 0;
    RECORD(endTime, count)
};

struct CS_DIG_TREASURE_USE {
    static constexpr PacketKind packetKind = SPENDS;
    int itemTId = 0;  // a treasure map
    RECORD(itemTId)
};
// A guarded treasure has a keeper to fight.
enum TreasureFind : int { TREASURE_FOUND, TREASURE_GUARDED, TREASURE_GUARDED_WELL, TREASURE_MAP_FOUND };
enum TreasureKeeper : int { TREASURE_KEEPER_GONE, TREASURE_KEEPER_HERE };
struct SC_DIG_TREASURE_USE {
    int itemTId = 0;
    // resultType1 takes a TreasureFind and resultType2 a TreasureKeeper, both as plain ints.
    int resultType1 = TREASURE_FOUND, resultType2 = TREASURE_KEEPER_GONE;
    int monster = 0;
    Awards rewardList;
    RECORD(itemTId, resultType1, resultType2, monster, rewardList)
};
struct SC_DIG_TREASURE_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int text = 0;
    RECORD(text)
};

struct CS_DIG_TREASURE_BUY {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct CS_DIG_TREASURE_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_DIG_TREASURE_AWARD {
    int awardStatus = 0;
    RECORD(awardStatus)
};
