#pragma once
// The pot of the player's guild, as the server last told of it: moduleInfo<GuildRedPacket>()

#include "protocol/RedPacketProtocol.h"

struct GuildRedPacket {
    SC_REDBAG_GUILD state;
};
