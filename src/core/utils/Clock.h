#pragma once
// The game's only clock, which tests can set. It also knows the server's time.

#include "core/Current.h"
#include "platform/base/Record.h"
#include "platform/engine/Clock.h"

#include <compare>

inline constexpr std::int64_t secondsOfDay = 86400;

// A time in whole seconds since 1970, as in packets and tables. 0: never, or not known yet.
struct ServerTime {
    std::int64_t seconds = 0;
    RECORD(seconds)

    constexpr std::strong_ordering operator<=>(ServerTime other) const { return seconds <=> other.seconds; }
    constexpr ServerTime operator+(std::int64_t more) const { return {seconds + more}; }
    constexpr ServerTime operator-(std::int64_t less) const { return {seconds - less}; }
    constexpr std::int64_t operator-(ServerTime earlier) const { return seconds - earlier.seconds; }
    constexpr explicit operator bool() const { return seconds != 0; }
};

class GameClock : public engine::Clock, public Current<GameClock> {
public:
    ServerTime deviceTime() const { return {time()}; }
    ServerTime getServerTime() const { return deviceTime() + serverTimeOffset; }

    std::int64_t serverTimeOffset = 0;  // server time - device time; each packet with the server's time sets it
};

inline GameClock& gameClock() { return GameClock::current(); }
