#pragma once
// The exploration's board, on which a die moves the player.

#include "core/net/Packet.h"

constexpr int sidesOfDie = 6;

struct ExplorationItem {
    int Tid = 0;
    std::int64_t num = 0;
    RECORD(Tid, num)
};
struct ExplorationGain {
    int Tid = 0;
    std::int64_t num = 0;
    int pos = 0;        // the cell with the chest that held the item
    int awardType = 0;  // the chest's message: 0 小有收获, 2 大有收获, others: none
    RECORD(Tid, num, pos, awardType)
};

struct CS_EXPLORATION_INFO {
    RECORD()
};
// Also answers a reset.
struct SC_EXPLORATION_INFO {
    int rreeCount = 0;                       // free rolls
    int resetCount = 0;                      // resets left today
    int curPos = 0;                          // a cell
    std::vector<ExplorationItem> awardList;  // won on this board
    RECORD(rreeCount, resetCount, curPos, awardList)
};

struct CS_EXPLORATION_ROLL {
    static constexpr PacketKind packetKind = SPENDS;
    int useMaterial = 0;  // 1: materials may replace a part of the gold
    RECORD(useMaterial)
};
struct SC_EXPLORATION_ROLL {
    int steps = 0;
    std::vector<ExplorationGain> awards;
    RECORD(steps, awards)
};

struct CS_EXPLORATION_RESET {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
