#pragma once
// What the server has told of the battlefield: moduleInfo<CampInfo>(). It closes at PlayHallInfo::getTime(CAMP).

#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "protocol/CampProtocol.h"

#include <optional>

namespace Event {
struct CampInfoRefresh {};  // scores or the boss
}

struct CampInfo {
    std::vector<CampGroupScore> groups;
    std::int64_t score = 0;
    std::optional<int> stage;  // the award that the player is working towards; beyond the last row: he has them all
    bool isBossTold = false;   // the server has said of the boss what follows
    bool isExist = false;      // it is there
    std::optional<ServerTime> bossComes;
    bool updatesRanking = false;  // the open ranking has asked, not he

    std::int64_t scoreOf(int group) const {
        auto found = std::ranges::find(groups, group, &CampGroupScore::group);
        return found == groups.end() ? 0 : found->score;
    }
};
