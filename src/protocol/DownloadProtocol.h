#pragma once
// The award for having fetched all extension packs.

#include "core/net/Packet.h"

constexpr int DOWNLOAD_AWARD_ID = 90012;  // of the table award

struct CS_GET_PACKAGE_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_GET_PACKAGE_STATE {
    int state = 0;  // 1: it has been taken
    RECORD(state)
};
