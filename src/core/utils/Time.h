#pragma once
// Times and durations, all in seconds. Calendar days are those of the device's time zone.

#include "core/utils/Clock.h"

#include <string>
#include <string_view>
#include <vector>

namespace Time {

struct DHMS {
    std::int64_t days;
    int hours, minutes;
    double seconds;
};
DHMS getDHMSByTime(double t);

std::string getHMSByTime(double t);         // 26:00:05, hours without limit
std::string getMSByTime(double t);          // 120:00, minutes without limit
std::string getHMStringByTime(double t);    // hours and minutes, with units from the text table
std::string getMSStringByTime(double t);    // minutes and seconds, with units
std::string getDHMSStringByTime(double t);  // from the largest unit that isn't 0 down to seconds

std::int64_t clampedTime(std::int64_t seconds);  // a server's value, limited to the years 1970 to 9999
ServerTime getZoreTime(ServerTime t);            // 00:00:00 of the day that holds t
std::int64_t dayNumber(ServerTime t);            // days since 1970, by the calendar
// Summer time makes a day an hour shorter or longer, so clock times aren't seconds since midnight.
std::int64_t secondOfDay(ServerTime t);  // by the clock on the wall: 36000 at 10:00
// The time at which clocks show `secondOfDay`, on that day or `daysLater`.
ServerTime onDay(ServerTime day, std::int64_t secondOfDay, int daysLater = 0);
bool isToday(ServerTime t);  // by the server's clock; false for 0
bool IsSameDate(ServerTime a, ServerTime b);

// Reads a date like "20240131", also with the time: "20240131235959".
ServerTime getTimeByString(std::string_view text);

}
