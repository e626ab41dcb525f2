#pragma once
// The leaderboards, also for the opening week's race.

#include "modules/rank/RankDefine.h"
#include "server/Game.h"

namespace server {

// The ranked players, the best first. Among equals, the more powerful player comes first.
std::vector<RankEntry> ranking(Game&, const RankKind&);

}
