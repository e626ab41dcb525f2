#pragma once
// The hours of a day in which something is open, as tables write them: "12:00#12:30,20:00-20:30".
//     TimeWindows open = parseWindows(row.open_week);
//     if (!isIn(open, gameClock().getServerTime())) say(71659);

#include "core/utils/Clock.h"

#include <string>
#include <string_view>
#include <vector>

// Minutes of the day; an end before the start is the next day's.
struct TimeWindow {
    int from = 0, to = 0;
};
using TimeWindows = std::vector<TimeWindow>;

TimeWindows parseWindows(std::string_view text);                   // what can't be read is reported once, and left out
bool isIn(const TimeWindows& windows, ServerTime now);             // the start belongs to a window, the end doesn't
ServerTime nextStart(const TimeWindows& windows, ServerTime now);  // after now; never, without windows
std::string noteOf(const TimeWindows& windows);                    // 12:00-12:30 20:00-20:30
