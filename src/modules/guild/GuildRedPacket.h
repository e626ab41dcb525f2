#pragma once
// The red packet that the guild's tasks fill. moduleInfo<GuildRedPacket>() returns it.

#include "protocol/RedPacketProtocol.h"

#include <optional>

namespace Event {
struct GuildRedPacketRefresh {};
}

struct GuildRedPacket {
    std::optional<SC_REDBAG_GUILD> state;  // none until the server has sent it
};
