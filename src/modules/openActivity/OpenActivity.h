#pragma once

namespace OpenActivity {

// Whether the award of a task of the seven-day carnival was taken.
inline bool checkHappy7DayTaskIsFinished(int) { return false; }  // there are no tasks yet

}
