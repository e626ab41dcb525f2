#pragma once
// The guild's mine.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

struct GuildMineName {
    std::string name;
    Color color;
};

namespace GuildMineInterface {

// Least answer: there is no mine yet.
inline std::optional<GuildMineName> getMineName(int /*mineId*/) { return {}; }  // of mining_config and MINE_COLOR_CNF
inline void openGuildMine(const std::string& /*page*/) { say(LANG_FUNC_NOT_OPEN); }

}
