#pragma once
// What other features may ask of guilds.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"
#include "modules/guild/Guild.h"
#include "modules/master/Master.h"
#include "protocol/ChatProtocol.h"
#include "protocol/PlayerProtocol.h"

struct GuildPositionLook {
    std::string name;
    Color color;
};

// The pot of the player's guild, as the server last told of it: moduleInfo<GuildRedPacket>()
struct GuildRedPacket {
    SC_REDBAG_GUILD state;
};

namespace GuildInterface {

inline bool getHasGuild() { return master().attributes().guildId != GuildId::None; }

// Least answer: guilds have no members' list, no window and no home yet.
inline std::optional<GuildPositionLook> getPositionOfMember(PlayerId) { return {}; }  // in the player's own guild
inline void openGuildBossPage() { say(LANG_FUNC_NOT_OPEN); }
inline void enterGuildHome() { say(LANG_FUNC_NOT_OPEN); }

}
