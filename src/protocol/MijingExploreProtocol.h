#pragma once
// The secret realm: cities in the clouds, of which the player explores one after the other.

#include "protocol/BagProtocol.h"

// What explorations and finished lines bring. A first parameter above 1 tells that it was multiplied.
inline constexpr BagSource MIJING_SOURCE{193};

struct CS_MIJINGEXPLORE_INFO {
    RECORD()
};
struct MijingState {
    int exploreCount = 0;           // explorations that are left
    int exploreDayBuyMaxCount = 0;  // that may be bought in a day
    int exploreDayBuyCurCount = 0;  // that can still be bought today
    int exploreBuyCost = 0;
    int refreshCount = 0;  // free ones
    int refreshCost = 0;
    std::vector<int> lineIdList;  // the cities of his line, in order; none: he has no line
    int curLineIndex = 0;         // so many of them are explored
    int itemTid = 0;              // of the table award: what the line brings in the end
    int itemNum = 0;
    std::vector<int> treasureList;  // the cities that he may choose from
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
    int result = 0;  // 0: there are other cities
    int refreshCount = 0;
    RECORD(result, refreshCount)
};

// The award of a finished line. It is answered with the bag and the new state alone.
struct CS_MIJINGEXPLORE_GETFINAL {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
