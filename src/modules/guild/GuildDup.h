#pragma once
// What dungeons ask of the player's guild.

#include "protocol/Ids.h"

#include <string>
#include <vector>

namespace GuildInterface {

struct OnlineMember {
    PlayerId id{};
    std::string name;
    int lv = 0;
    std::int64_t fighting = 0;
};
inline std::vector<OnlineMember> getOnlineMembers() { return {}; }  // Least answer: no server lists the members.

// Least answer: there is no such window yet.
inline void closeGuildUI() {}
inline void openGuildUIOnDup() {}  // the player has come back from the dungeon

}
