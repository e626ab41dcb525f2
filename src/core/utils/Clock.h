#pragma once
// The client's one clock. The machine's own while somebody plays; a test makes one that stands still and turns it.

#include "core/base/Current.h"
#include "platform/base/Record.h"

#include <chrono>
#include <compare>
#include <cstdint>

// A moment in whole seconds since 1970, as servers, tables and the device give it. 0 is never, or not told yet.
struct ServerTime {
    std::int64_t seconds = 0;
    RECORD(seconds)

    constexpr std::strong_ordering operator<=>(ServerTime other) const { return seconds <=> other.seconds; }
    constexpr ServerTime operator+(std::int64_t more) const { return {seconds + more}; }
    constexpr ServerTime operator-(std::int64_t less) const { return {seconds - less}; }
    constexpr std::int64_t operator-(ServerTime earlier) const { return seconds - earlier.seconds; }
    constexpr explicit operator bool() const { return seconds != 0; }
};

class GameClock : public Current<GameClock> {
public:
    GameClock() = default;
    explicit GameClock(ServerTime start) : byHand_(true), start_(start) {}

    void turn(double seconds);                          // of a clock that stands still only

    std::int64_t currentTime() const;                   // milliseconds for differences; never goes back
    ServerTime deviceTime() const;
    ServerTime getServerTime() const { return deviceTime() + serverTimeOffset; }

    std::int64_t serverTimeOffset = 0;                  // server time - device time, set with each answer that tells it

private:
    bool byHand_ = false;
    ServerTime start_;
    std::chrono::nanoseconds turned_{};
};

inline GameClock& gameClock() { return GameClock::current(); }
