#pragma once
// The client's data of the battlefield. It closes at PlayHallInfo::getTime(CAMP).

#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "protocol/CampProtocol.h"

#include <optional>

namespace Event {
struct CampInfoRefresh {};  // the scores or the boss's state have changed
}

struct CampInfo {
    std::vector<CampGroupScore> groups;
    std::int64_t score = 0;
    // the award that the player is collecting points for; beyond the last row: he has all awards
    std::optional<int> stage;
    bool isBossTold = false;  // the server has sent the boss's state
    bool isExist = false;     // the boss is on the battlefield
    std::optional<ServerTime> bossComes;
    bool updatesRanking = false;  // the open ranking asked for the update, not the player

    std::int64_t scoreOf(int group) const {
        auto found = std::ranges::find(groups, group, &CampGroupScore::group);
        return found == groups.end() ? 0 : found->score;
    }
};
