#pragma once
// The client's data of the battlefield event, which ends at PlayHallInfo::getTime(CAMP).

#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "platform/base/Find.h"
#include "protocol/CampProtocol.h"

#include <algorithm>
#include <optional>

namespace Event {
struct CampInfoRefresh {};
}

struct CampInfo : NewAtLogin {
    std::vector<CampGroupScore> groups;
    std::int64_t score = 0;
    // the number of the next award; above the last one: the player has all
    std::optional<int> stage;
    bool isBossKnown = false;
    bool isExist = false;  // the boss is on the battlefield
    std::optional<ServerTime> bossAppearsAt;
    std::optional<SC_TRI_PLAYER_CHART> ranking;

    std::int64_t scoreOf(int group) const {
        auto* found = findIn(groups, group, &CampGroupScore::group);
        return found ? found->score : 0;
    }
};
