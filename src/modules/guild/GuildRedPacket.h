#pragma once
// The red packet that the guild's tasks fill. kept<GuildRedPacket>() returns it.

#include "core/Kept.h"
#include "protocol/RedPacketProtocol.h"

#include <optional>

namespace Event {
struct GuildRedPacketRefresh {};
}

struct GuildRedPacket : NewAtLogin {
    std::optional<SC_REDBAG_GUILD> state;  // none until the server has sent it
};
