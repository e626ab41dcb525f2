#pragma once
// The activities in the table operate_activity. Each runs for seven days and begins anew. A feature with its own kind
// of activity adds a row to that table, and a function that sends the client the data:
//     onOperated(game, ACTIVITY_TYPE::DAILYLOTTERY, [](Player& player, int activity) { ... });

#include "protocol/AreaDefine.h"
#include "server/Game.h"

enum class ACTIVITY_TYPE : int;

namespace server {

// `tell` is called at login, on a new day, and when the activity is opened again.
void onOperated(Game&, ACTIVITY_TYPE kind, void (*tell)(Player&, int activity));

int operatedId(Game&, ACTIVITY_TYPE kind);  // 0: none is open
int operatedWeek(Game&);                    // from 1. Progress starts anew each week
std::int64_t operatedStart(Game&);          // the start of the current week
std::int64_t operatedEnd(Game&);

bool isDoubled(Game&, AreaDefine area);

}
