#pragma once
// The hours of a day in which something is open, as tables write them: "12:00#12:30,20:00-20:30".
//     ServerTime next = nextStart(parseWindows(row.open_week), gameClock().getServerTime());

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
ServerTime nextStart(const TimeWindows& windows, ServerTime now);  // after now; never, without windows
std::string noteOf(const TimeWindows& windows);                    // 12:00-12:30 20:00-20:30
