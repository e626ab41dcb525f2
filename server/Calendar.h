#pragma once
// Days as the whole server counts them. Two servers may be merged; then a second opening week begins for everybody.

#include "server/Game.h"

namespace server {

void tellNewDay(Player&);       // sends an online player all that features send at midnight
void noteMerge(Game&);          // also tells all players
int mergeDay(Game&);            // days since the merging, counted from 1; 0: never merged
int activityDay(Game&);         // like openDay(), but counted from the merging if there was one
std::int64_t latestDay(Game&);  // like today(), but counted from 1970 (Time::dayNumber)
int daysBeforeOpening(Game&);   // days from the world's first day to openTime(); 0 unless it opened anew
int dayNumberSince(const Game&, std::int64_t time);  // in calendar days; the day of `time` counts as 1
// Days since a saved today(), 0 for today. Older versions saved a day's first second: that works, too, unless the player
// has moved by more than twelve time zones since then.
int daysSince(Game&, std::int64_t day);
bool isFirstSecond(std::int64_t day);  // saved by an older version

}
