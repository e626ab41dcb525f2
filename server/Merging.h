#pragma once
// Days as the whole server counts them. Two servers may become one; then a second opening week begins for all.

#include "server/Game.h"

namespace server {

void tellNewDay(Player&);                       // who is online: all that features tell at midnight
void merge(Game&);                              // from today on
int mergeDay(Game&);                            // the first is 1; 0: it never was merged
int activityDay(Game&);                         // of the opening week that runs, or ran last
int daysSince(const Game&, std::int64_t time);  // by the calendar; that day is 1

}
