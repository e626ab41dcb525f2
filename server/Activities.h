#pragma once
// The stand-in follows the timetable (time_table, activity_all), tells clients which activities are announced and open,
// and runs the plays that were scheduled for them. Clients read the same hours, so nothing is forced open: the command
// "activity 300" turns the clock to its next opening. While the server isn't lively, only those named so take place.

#include "server/Game.h"

namespace server {

bool isActivityOpen(Game&, int activity);
std::int64_t activityEnd(Game&, int activity);  // when an open one closes; 0: it isn't open

// Where one battle decides it, clients hear that it is over, though its hours go on.
void endBeforeItsHours(Game&, int activity);
bool hasEndedBeforeItsHours(Game&, int activity);

}
