/*
 * Gives the time since the start and the time of day, either from the system's clocks or from a
 * time that advance() moves. passed() chooses between the two for seconds() and currentTime();
 * wallTime() and zoneOffset() make the same choice for themselves. dateTime() and time() convert
 * between seconds and calendar fields with the help of zoneOffset().
 */
#include "platform/engine/Clock.h"

#include "platform/base/Errors.h"

#include <cmath>
#include <ctime>

namespace chrono = std::chrono;

namespace engine {

chrono::nanoseconds Clock::passed() const { return isManual_ ? manualTime_ : chrono::steady_clock::now() - start_; }

double Clock::seconds() const { return chrono::duration<double>(passed()).count(); }

std::int64_t Clock::currentTime() const { return chrono::floor<chrono::milliseconds>(passed()).count(); }

std::int64_t Clock::wallTime() const {
    if (isManual_) return wallStart_ + currentTime();
    return chrono::floor<chrono::milliseconds>(chrono::system_clock::now().time_since_epoch()).count();
}

DateTime Clock::dateTime(std::int64_t time) const {
    chrono::sys_seconds local{chrono::seconds(time + zoneOffset(time))};
    auto day = chrono::floor<chrono::days>(local);
    chrono::year_month_day date(day);
    chrono::hh_mm_ss clock(local - day);
    return {int(date.year()),
            int(unsigned(date.month())),
            int(unsigned(date.day())),
            int(clock.hours().count()),
            int(clock.minutes().count()),
            int(clock.seconds().count()),
            int(chrono::weekday(day).c_encoding())};
}

std::int64_t Clock::time(const DateTime& date) const {
    // Month 14 of 2024 becomes February 2025. The day is added as a plain number, so it may run
    // over too.
    auto month = chrono::year(date.year) / 1 + chrono::months(date.month - 1);
    std::int64_t days = chrono::sys_days(month / 1).time_since_epoch().count() + date.day - 1;
    std::int64_t local = days * 86400 + date.hour * 3600 + date.min * 60 + date.sec;
    // The offset is looked up by UTC time, which isn't known yet: the inner call takes the local
    // time as a first guess.
    return local - zoneOffset(local - zoneOffset(local));  // twice, for days on which the offset changes
}

int Clock::zoneOffset(std::int64_t time) const {
    if (isManual_) return zoneOffset_;
    std::time_t at = time;
    std::tm local{};
    return localtime_r(&at, &local) ? int(local.tm_gmtoff) : 0;
}

void Clock::setManual(std::int64_t wallTime, int zoneOffset) {
    manualTime_ = {};
    wallStart_ = wallTime;
    zoneOffset_ = zoneOffset;
    isManual_ = true;
}

void Clock::advance(double seconds) {
    require(isManual_ && seconds >= 0, "only a clock in hand can be turned, and only forward");
    // One such step becomes 33333334 ns, and 30 of them 1000000020. Rounded down, they would end
    // at 999999990, and currentTime() would give 999.
    manualTime_ +=
        chrono::nanoseconds(std::int64_t(std::ceil(seconds * 1e9)));  // rounded up: 30 steps of 1/30 s make a second
}

}  // namespace engine
