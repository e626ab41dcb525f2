#pragma once
// The parts of a player's power, in the categories of the table fight_compare.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

struct FightSubItem {
    int itemType = 0;  // the part's position in FightCompareRow::subType, from 1
    std::int64_t curPower = 0, nextPower = 0;
    RECORD(itemType, curPower, nextPower)
};
struct FightItem {
    int itemType = 0;  // the category: FightCompareRow::itemType
    std::vector<FightSubItem> subItems;
    RECORD(itemType, subItems)
};

struct CS_FIGHT_EVALUATE {
    RECORD()
};
struct SC_FIGHT_EVALUATE {
    int rank = 0, score = 0;
    std::vector<FightItem> items;
    RECORD(rank, score, items)
};

struct CS_OTHER_FIGHT_EVALUATE {
    PlayerId playerId{};
    RECORD(playerId)
};
struct SC_OTHER_FIGHT_EVALUATE {
    PlayerId playerId{};
    std::string playerName;
    std::int64_t playerPower = 0, playerAvatar = 0;
    std::vector<FightItem> items;
    RECORD(playerId, playerName, playerPower, playerAvatar, items)
};
