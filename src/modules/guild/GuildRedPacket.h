#pragma once
// The pot of the player's guild, as the server last told of it: moduleInfo<GuildRedPacket>()

#include "protocol/RedPacketProtocol.h"

#include <optional>

namespace Event {
struct GuildRedPacketRefresh {};
}

struct GuildRedPacket {
    std::optional<SC_REDBAG_GUILD> state;  // none until it has told
};
