/*
 * Reads daily time windows from a text, finds the next start and writes them out again. Windows
 * are held in minutes since midnight: "10:00-12:30" is 600 to 750.
 */
#include "core/utils/TimeWindows.h"

#include "core/utils/Time.h"
#include "platform/base/Errors.h"

#include <algorithm>
#include <cstdio>

static constexpr int minutesPerDay = 24 * 60;

TimeWindows parseWindows(std::string_view text) {
    TimeWindows windows;
    while (!text.empty()) {
        std::string one(text.substr(0, text.find(',')));
        // Also removes the comma; the last window has none, hence min().
        text.remove_prefix(std::min(text.size(), one.size() + 1));
        unsigned hour[2] = {}, minute[2] = {};
        char rest = 0;
        // The last %c catches anything after the window, which makes the count 5 instead of 4.
        int read = std::sscanf(one.c_str(), "%2u:%2u%*1[#-]%2u:%2u %c", hour, minute, hour + 1, minute + 1, &rest);
        // 24:00 is allowed as the end of the day, 24:01 isn't.
        auto good = [&](int i) { return hour[i] <= 24 && minute[i] < 60 && hour[i] * 60 + minute[i] <= minutesPerDay; };
        if (read != 4 || !good(0) || !good(1)) warnOnce("not a time window: " + one);
        else windows.push_back({int(hour[0] * 60 + minute[0]), int(hour[1] * 60 + minute[1])});
    }
    return windows;
}

ServerTime nextStart(const TimeWindows& windows, ServerTime now) {
    ServerTime next;
    for (TimeWindow window : windows) {
        ServerTime start = Time::onDay(now, window.from * 60);
        // A window that starts right now counts as started, so its next start is tomorrow's.
        if (start <= now) start = Time::onDay(now, window.from * 60, 1);
        if (!next || start < next) next = start;
    }
    // Without windows, this is the empty time.
    return next;
}

std::string windowsText(const TimeWindows& windows) {
    std::string note;
    for (auto [from, to] : windows) {
        char one[64];
        std::snprintf(one, sizeof one, "%02d:%02d-%02d:%02d", from / 60, from % 60, to / 60, to % 60);
        note += (note.empty() ? "" : " ") + std::string(one);
    }
    return note;
}
