#pragma once
// The game's only clock, which tests and scripted runs set by hand; sound and shaders use real time. Measure durations
// with seconds() and currentTime(), which never go back: the player can change wallTime().

#include <chrono>
#include <cstdint>

namespace engine {

// A date and time of day in the device's zone.
struct DateTime {
    int year = 1970, month = 1, day = 1, hour = 0, min = 0, sec = 0;
    int weekday = 0;  // 0: Sunday; ignored when converting back
    bool operator==(const DateTime&) const = default;
};

class Clock {
public:
    double seconds() const;            // since this clock was made
    std::int64_t currentTime() const;  // milliseconds since this clock was made
    std::int64_t wallTime() const;     // milliseconds since 1970
    std::int64_t time() const { return wallTime() / 1000; }

    // Times are seconds since 1970. Fields may run over: day 32 is in the next month, hour -1 on the day before.
    DateTime dateTime(std::int64_t time) const;
    std::int64_t time(const DateTime&) const;
    int zoneOffset(std::int64_t time) const;  // seconds ahead of UTC

    // From now on, time passes only with advance().
    void setManual(std::int64_t wallTime = 1714528800000, int zoneOffset = 8 * 3600);  // 2024-05-01, 10:00 in China
    bool isManual() const { return isManual_; }
    void advance(double seconds);

private:
    std::chrono::nanoseconds passed() const;

    std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
    bool isManual_ = false;
    std::chrono::nanoseconds manualTime_{0};
    std::int64_t wallStart_ = 0;  // the wall time when manualTime_ was 0
    int zoneOffset_ = 0;
};

}  // namespace engine
