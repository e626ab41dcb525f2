#pragma once
// Days as the whole server counts them. Two servers may be merged; then a second opening week begins for everybody.

#include "server/Game.h"

namespace server {

void tellNewDay(Player&);                       // for a player who is online: all that features tell at midnight
void merge(Game&);                              // from today on
int mergeDay(Game&);                            // the first is 1; 0: it was never merged
int activityDay(Game&);                         // of the current or last opening week
int daysSince(const Game&, std::int64_t time);  // by the calendar; that day is 1

}
