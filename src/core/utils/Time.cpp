#include "core/utils/Time.h"

#include "config/CrontabRow.h"
#include "core/utils/Common.h"
#include "core/utils/Lang.h"
#include "core/utils/Math.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace Time {

static constexpr int day = 86400;

using Math::mod;
static std::int64_t whole(double t) { return std::int64_t(std::floor(t)); }

DHMS getDHMSByTime(double t) {
    double inDay = std::floor(mod(t, day));
    return {whole(t / day), int(inDay / 3600), int(mod(inDay, 3600) / 60), mod(t, 60)};
}

std::string getHMSByTime(double t) {
    return fmt::format("{:02}:{:02}:{:02}", whole(t / 3600), whole(mod(t, 3600) / 60), int(mod(t, 60)));
}
std::string getMSByTime(double t) { return fmt::format("{:02}:{:02}", whole(t / 60), int(mod(t, 60))); }

std::string getHMStringByTime(double t) {
    return fmt::format("{:02}{}{:02}{}", whole(t / 3600), lang(50617), whole(mod(t, 3600) / 60), lang(50618));
}
std::string getMSStringByTime(double t) {
    return fmt::format("{:02}{}{:02}{}", whole(t / 60), lang(50618), int(mod(t, 60)), lang(50619));
}

static ServerTime onDay(ServerTime t, int daysLater, int hour = 0, int min = 0) {
    engine::Calendar date = gameClock().calendar(t.seconds);
    return {gameClock().time({date.year, date.month, date.day + daysLater, hour, min})};
}

std::int64_t plausible(std::int64_t seconds) {
    constexpr std::int64_t endOfYear9999 = 253402300799;
    return std::clamp<std::int64_t>(seconds, 0, endOfYear9999);
}

ServerTime getZoreTime(ServerTime t) { return onDay(t, 0); }
ServerTime GetTodayTime(int hour) { return onDay(gameClock().deviceTime(), 0, hour); }
ServerTime GetNextDayTime(int hour) { return onDay(gameClock().deviceTime(), 1, hour); }
bool IsSameDate(ServerTime a, ServerTime b) { return getZoreTime(a) == getZoreTime(b); }
bool isToday(ServerTime t) { return t && IsSameDate(t, gameClock().deviceTime()); }

std::int64_t getServerDay(ServerTime created) {
    if (created.seconds <= 0) return 0;
    std::int64_t now = gameClock().time();
    now += gameClock().zoneOffset(now);
    return now / day - created.seconds / day;  // the server's first day began at midnight UTC
}

ServerTime getTimeByString(std::string_view text) {
    auto digits = [&](std::size_t from, std::size_t count) {
        int value = 0;
        for (char c : text.substr(std::min(from, text.size()), count)) {
            require(c >= '0' && c <= '9', "no date: " + std::string(text));
            value = value * 10 + c - '0';
        }
        return value;
    };
    require(text.size() >= 8, "no date: " + std::string(text));
    return {gameClock().time({digits(0, 4), digits(4, 2), digits(6, 2), digits(8, 2), digits(10, 2), digits(12, 2)})};
}

std::vector<int> CronStr2List(std::string_view field, int max) {
    auto number = [&](std::string_view text) {
        int value = text.empty() ? -1 : 0;
        for (char c : text) value = c >= '0' && c <= '9' && value >= 0 && value <= max ? value * 10 + c - '0' : -1;
        require(value >= 0 && value <= max, "no schedule: " + std::string(field));
        return value;
    };
    std::vector<int> values;
    std::size_t slash = field.find('/');
    if (field != "*" && slash == field.npos) {
        if (!field.empty())
            for (const std::string& value : Common::split(field, ",")) values.push_back(number(value));
        return values;
    }
    int first = 0, last = max, step = 1;
    if (slash != field.npos) {
        std::string_view range = field.substr(0, slash);
        step = number(field.substr(slash + 1));
        require(step > 0, "a schedule without a step");
        if (range != "*") {
            std::size_t dash = std::min(range.find('-'), range.size());
            first = number(range.substr(0, dash));
            last = number(range.substr(std::min(dash + 1, range.size())));
        }
    }
    for (int value = first; value <= last; value += step) values.push_back(value);
    return values;
}

std::vector<ServerTime> ParseCron(std::string_view min, std::string_view hour, ServerTime day) {
    std::vector<ServerTime> runs;
    std::vector<int> minutes = CronStr2List(min, 59);
    for (int h : CronStr2List(hour, 23)) {
        for (int m : minutes) runs.push_back(onDay(day, 0, h, m));
    }
    return runs;
}

std::string getCronEventHMStr(int id) {
    const CrontabRow& event = conf::CrontabConfig().at(id);
    std::vector<int> hours = CronStr2List(event.hour, 23), minutes = CronStr2List(event.min, 59);
    return hours.empty() || minutes.empty() ? "" : fmt::format("{:02}:{:02}", hours[0], minutes[0]);
}

// The distance to the nearest run before (direction -1) or after (1) now, over the coming or past week.
static std::int64_t nearestRun(int id, int direction) {
    const CrontabRow& event = conf::CrontabConfig().at(id);
    ServerTime now = gameClock().getServerTime();
    for (int days = 0; days <= 7; ++days) {
        ServerTime day = onDay(now, days * direction);
        if (std::ranges::find(event.week, gameClock().calendar(day.seconds).weekday) == event.week.end()) continue;
        std::int64_t nearest = 0;
        for (ServerTime run : ParseCron(event.min, event.hour, day)) {
            std::int64_t distance = (run - now) * direction;
            if (distance > 0 && (nearest == 0 || distance < nearest)) nearest = distance;
        }
        if (nearest > 0) return nearest;
    }
    return 0;
}
std::int64_t getCronEventPassTime(int id) { return nearestRun(id, -1); }
std::int64_t getCronEventLeftTime(int id) { return nearestRun(id, 1); }

}
