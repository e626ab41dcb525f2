#pragma once
// Three packs for real money, each once a day.

#include "core/net/Packet.h"

enum class CashGiftState { canBuy, bought, taken };

struct CashGiftEntry {
    int typeId = 0;  // the pack, from 1
    CashGiftState state{};
    RECORD(typeId, state)
};
struct SC_PLAYER_CASH_LIMIT {  // each pack's state today
    std::vector<CashGiftEntry> list;
    RECORD(list)
};
struct CS_PLAYER_CASH_AWARDS {
    static constexpr PacketKind packetKind = ONCE;
    int typeId = 0;
    RECORD(typeId)
};
