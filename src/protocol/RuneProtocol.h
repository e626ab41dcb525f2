#pragma once
// A rune fits the slot of its item's subtype.

#include "protocol/Answers.h"
#include "protocol/BagProtocol.h"

constexpr int RUNE_SLOTS = 14;

struct RuneSlot {
    int id = 0;  // the rune's template; 0: empty
    int pos = 0, bind = 0;
    std::vector<RuneAttribute> att;
    RECORD(id, pos, bind, att)
};

struct CS_RUNE_PANEL {
    RECORD()
};
struct SC_RUNE_PANEL {
    std::vector<RuneSlot> slots;
    RECORD(slots)
};
struct CS_RUNE_PUT {
    static constexpr PacketKind packetKind = SPENDS;
    std::int64_t itemId = 0;  // a rune in the main bag
    RECORD(itemId)
};
struct SC_RUNE_PUT {
    Refused result{};
    RuneSlot slot;
    RECORD(result, slot)
};
