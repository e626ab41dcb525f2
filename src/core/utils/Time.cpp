/*
 * Splits durations into units, formats them, and converts between server times and calendar days.
 * Durations are plain arithmetic with floor and mod. Calendar functions ask gameClock() for the
 * date and build a new time from it, because a day may not have the usual length.
 */
#include "core/utils/Time.h"

#include "core/utils/Lang.h"
#include "core/utils/Math.h"
#include "core/utils/SharedTexts.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace Time {

using Math::mod;
static std::int64_t whole(double t) { return std::int64_t(std::floor(t)); }

DHMS getDHMSByTime(double t) {
    double inDay = std::floor(mod(t, secondsOfDay));
    // Seconds keep their fraction, the other units are whole: 93784.5 gives 1 day, 2 hours, 3
    // minutes and 4.5 seconds.
    return {whole(t / secondsOfDay), int(inDay / 3600), int(mod(inDay, 3600) / 60), mod(t, 60)};
}

std::string getHMSByTime(double t) {
    // Seconds are cut, not rounded, so 59.9 shows as 00:00:59 and never as 60.
    return fmt::format("{:02}:{:02}:{:02}", whole(t / 3600), whole(mod(t, 3600) / 60), int(mod(t, 60)));
}
std::string getMSByTime(double t) { return fmt::format("{:02}:{:02}", whole(t / 60), int(mod(t, 60))); }

std::string getHMStringByTime(double t) {
    constexpr int textHours = 50617, textMinutes = 50618;
    return fmt::format("{:02}{}{:02}{}", whole(t / 3600), lang(textHours), whole(mod(t, 3600) / 60), lang(textMinutes));
}
std::string getMSStringByTime(double t) {
    constexpr int textMinutes = 50618, textSeconds = 50619;
    return fmt::format("{:02}{}{:02}{}", whole(t / 60), lang(textMinutes), int(mod(t, 60)), lang(textSeconds));
}

std::string getDHMSStringByTime(double t) {
    constexpr int textDaysToSeconds = 71202, textHoursToSeconds = 71203, textMinutesAndSeconds = 71204;
    DHMS left = getDHMSByTime(t);
    // Only leading units are left out: 7205 gives 2 hours, 0 minutes and 5 seconds. A fraction of
    // a second would be shown too.
    if (left.days > 0) return lang(textDaysToSeconds, left.days, left.hours, left.minutes, left.seconds);
    if (left.hours > 0) return lang(textHoursToSeconds, left.hours, left.minutes, left.seconds);
    return left.minutes > 0 ? lang(textMinutesAndSeconds, left.minutes, left.seconds)
                            : lang(texts::seconds, left.seconds);
}

std::int64_t clampedTime(std::int64_t seconds) {
    constexpr std::int64_t endOfYear9999 = 253402300799;
    return std::clamp<std::int64_t>(seconds, 0, endOfYear9999);
}

ServerTime getZoreTime(ServerTime t) {
    engine::DateTime date = gameClock().dateTime(t.seconds);
    return {gameClock().time({date.year, date.month, date.day})};
}
std::int64_t dayNumber(ServerTime t) {
    // With the zone's offset, days begin at local midnight: 57600 in a zone 8 hours ahead is
    // 86400, so day 1. The offset is the one valid at t.
    return std::int64_t(std::floor(double(t.seconds + gameClock().zoneOffset(t.seconds)) / secondsOfDay));
}
std::int64_t secondOfDay(ServerTime t) {
    engine::DateTime clock = gameClock().dateTime(t.seconds);
    return clock.hour * 3600 + clock.min * 60 + clock.sec;
}
ServerTime onDay(ServerTime day, std::int64_t secondOfDay, int daysLater) {
    engine::DateTime date = gameClock().dateTime(day.seconds);
    // Relies on time() to carry over: 36000 in the place of the seconds stands for 10:00, and the
    // day may run past the end of the month.
    return {gameClock().time({date.year, date.month, date.day + daysLater, 0, 0, int(secondOfDay)})};
}
bool IsSameDate(ServerTime a, ServerTime b) { return getZoreTime(a) == getZoreTime(b); }
bool isToday(ServerTime t) { return t && IsSameDate(t, gameClock().getServerTime()); }

ServerTime getTimeByString(std::string_view text) {
    auto digits = [&](std::size_t from, std::size_t count) {
        int value = 0;
        // Places after the end of the text give 0, so a date alone means midnight. Without min(),
        // substr() would throw there.
        for (char c : text.substr(std::min(from, text.size()), count)) {
            require(c >= '0' && c <= '9', "no date: " + std::string(text));
            value = value * 10 + c - '0';
        }
        return value;
    };
    require(text.size() >= 8, "no date: " + std::string(text));
    // Characters after the 14th are neither read nor checked.
    return {gameClock().time({digits(0, 4), digits(4, 2), digits(6, 2), digits(8, 2), digits(10, 2), digits(12, 2)})};
}

}
