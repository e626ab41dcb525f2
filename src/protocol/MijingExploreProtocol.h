#pragma once
// The secret realm: cities in the clouds, which the player explores one by one.

#include "protocol/Answers.h"
#include "protocol/BagProtocol.h"

// The source of items from explorations and completed routes, in SC_BAG_UPDATE. Its paramList[0] tells by how much the
// items were multiplied, if above 1.
inline constexpr BagSource MIJING_SOURCE{193};

struct CS_MIJINGEXPLORE_INFO {
    RECORD()
};
struct MijingState {
    int exploreCount = 0;  // explorations left
    int exploreDayBuyMaxCount = 0;
    int exploreDayBuyCurCount = 0;  // purchases left today
    int exploreBuyCost = 0;
    int refreshCount = 0;  // free refreshes left
    int refreshCost = 0;
    std::vector<int> lineIdList;  // the cities of the player's route, in order; empty: no route
    int curLineIndex = 0;         // how many of them are explored
    int itemTid = 0;              // the award for completing the route: a row of the table award
    int itemNum = 0;
    std::vector<int> treasureList;  // the cities from which the player can choose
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
    Refused result{};
    int id = 0;
    RECORD(result, id)
};

struct CS_MIJINGEXPLORE_ADD_EXPLORE_COUNT {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_MIJINGEXPLORE_ADD_EXPLORE_COUNT {
    Refused result{};
    int exploreCount = 0;
    RECORD(result, exploreCount)
};

struct CS_MIJINGEXPLORE_REFRESH {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_MIJINGEXPLORE_REFRESH {
    Refused result{};
    int refreshCount = 0;
    RECORD(result, refreshCount)
};

// Claims the award for a completed route. Answered only with the bag's changes and the new state.
struct CS_MIJINGEXPLORE_GETFINAL {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
