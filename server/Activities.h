#pragma once
// The stand-in follows the timetable (time_table, activity_all): it tells clients which activities are announced and
// open, and starts their plays. Clients read the same timetable, so no activity can be forced open: the command
// "activity 300" turns the clock to its next opening. While the server isn't lively, only activities opened by this
// command take place.

#include "server/Game.h"

namespace server {

bool isActivityTime(Game&, int activity);       // also after endEarly()
std::int64_t activityEnd(Game&, int activity);  // 0: it isn't open

// For activities that a single battle decides: tells clients that the activity is over before its time.
void endEarly(Game&, int activity);
bool hasEndedEarly(Game&, int activity);

}
