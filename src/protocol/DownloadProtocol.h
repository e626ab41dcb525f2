#pragma once
// The award for downloading all extension packs.

#include "core/net/Packet.h"

constexpr int DOWNLOAD_AWARD_ID = 90012;

struct CS_GET_PACKAGE_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_GET_PACKAGE_STATE {
    int state = 0;  // 1: claimed
    RECORD(state)
};
