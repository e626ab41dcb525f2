#pragma once
// The hours of a day in which something is open, as in tables: "12:00#12:30,20:00-20:30".
//     ServerTime next = nextStart(parseWindows(row.open_week), gameClock().getServerTime());

#include "core/utils/Clock.h"

#include <string>
#include <string_view>
#include <vector>

// Minutes of the day. An end before the start means the next day.
struct TimeWindow {
    int from = 0, to = 0;
};
using TimeWindows = std::vector<TimeWindow>;

TimeWindows parseWindows(std::string_view text);                   // a wrong part is reported once, and left out
ServerTime nextStart(const TimeWindows& windows, ServerTime now);  // after now; 0 if there are no windows
std::string windowsText(const TimeWindows& windows);               // 12:00-12:30 20:00-20:30
