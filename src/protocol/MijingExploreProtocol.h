#pragma once
// The secret realm: cities in the clouds, which the player explores one by one.

#include "protocol/BagProtocol.h"

// The source of items from explorations and finished lines. A first parameter above 1 is their multiplier.
inline constexpr BagSource MIJING_SOURCE{193};

struct CS_MIJINGEXPLORE_INFO {
    RECORD()
};
struct MijingState {
    int exploreCount = 0;           // explorations left
    int exploreDayBuyMaxCount = 0;  // maximum purchases per day
    int exploreDayBuyCurCount = 0;  // purchases left today
    int exploreBuyCost = 0;
    int refreshCount = 0;  // free ones
    int refreshCost = 0;
    std::vector<int> lineIdList;  // the cities of the player's line, in order; empty: no line
    int curLineIndex = 0;         // the number of explored ones
    int itemTid = 0;              // of the table award: for the finished line
    int itemNum = 0;
    std::vector<int> treasureList;  // the cities to choose from
    RECORD(exploreCount, exploreDayBuyMaxCount, exploreDayBuyCurCount, exploreBuyCost, refreshCount, refreshCost,
           lineIdList, curLineIndex, itemTid, itemNum, treasureList)
};
struct SC_MIJINGEXPLORE_INFO {
    MijingState state;
    RECORD(state)
};

struct CS_MIJINGEXPLORE_EXPLORE {
    static constexpr PacketKind packetKind = ONCE;
    int id = 0;
    RECORD(id)
};
struct SC_MIJINGEXPLORE_EXPLORE {
    int result = 0;  // 0: explored
    int id = 0;
    RECORD(result, id)
};

struct CS_MIJINGEXPLORE_ADD_EXPLORE_COUNT {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_MIJINGEXPLORE_ADD_EXPLORE_COUNT {
    int result = 0;  // 0: bought
    int exploreCount = 0;
    RECORD(result, exploreCount)
};

struct CS_MIJINGEXPLORE_REFRESH {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_MIJINGEXPLORE_REFRESH {
    int result = 0;  // 0: the cities were replaced
    int refreshCount = 0;
    RECORD(result, refreshCount)
};

// Claims the award of a finished line. Answered only with the bag's changes and the new state.
struct CS_MIJINGEXPLORE_GETFINAL {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
