#pragma once
// What other features may ask of guilds.

#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

namespace Event {
struct GuildPanelOpen {};  // asks for the guild's window, or for the list of guilds to join
}

namespace Guild {
inline bool getHasGuild() { return !master().attributes().guildName.empty(); }
}
