#pragma once
// The leaderboards on the stand-in. Whoever pays or hails by place asks here, so that nobody reads of two orders.

#include "modules/rank/RankDefine.h"
#include "server/Game.h"

namespace server {

// Those who have a place on it, the best first; of equal ones the more powerful.
std::vector<RankEntry> ranking(Game&, const RankKind&);

}
