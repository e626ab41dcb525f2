#pragma once

namespace Event {
// How many jumps the player has left.
struct RefreshJumpTimes {
    int times;
};
}
