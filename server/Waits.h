#pragma once
// Limits for saved waits. If the clock is ahead for a while, waits saved then would end years too late. So each
// record with waits names their limits, and every look at the record applies them:
//     struct Stamina {
//         std::int64_t nextAt = 0;
//         void limitWaits(const WaitLimit& limit) { limit(nextAt, secondsPerPoint); }

#include <algorithm>
#include <cstdint>

namespace server {

class Game;

struct WaitLimit {
    Game& game;
    const std::int64_t now;

    // Limits `end` to `longest` seconds from now. `longest` is 0 for past moments, such as when a player joined.
    void operator()(std::int64_t& end, std::int64_t longest) const { end = std::min(end, now + longest); }
};

}
