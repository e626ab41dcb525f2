/*
 * Gives the time either from a clock turned by hand or from the system's clocks. Milliseconds come
 * from the steady clock, which doesn't jump when the date is set, so only their differences mean
 * something.
 */
#include "core/utils/Clock.h"

using namespace std::chrono;

void GameClock::turn(double seconds) {
    require(byHand_ && seconds >= 0, "only a clock made for it is turned, and only forwards");
    turned_ += duration_cast<nanoseconds>(duration<double>(seconds));
}

std::int64_t GameClock::currentTime() const {
    return duration_cast<milliseconds>(byHand_ ? turned_ : steady_clock::now().time_since_epoch()).count();
}

ServerTime GameClock::deviceTime() const {
    if (byHand_) return start_ + duration_cast<std::chrono::seconds>(turned_).count();
    return {duration_cast<std::chrono::seconds>(system_clock::now().time_since_epoch()).count()};
}
