#pragma once
// Everything that depends on a rank uses these leaderboards.

#include "modules/rank/RankDefine.h"
#include "server/Game.h"

namespace server {

// The ranked players, the best first. Among equals, the more powerful player comes first.
std::vector<RankEntry> ranking(Game&, const RankKind&);

}
