#pragma once

namespace Event {
// How often the player may still jump.
struct RefreshJumpTimes {
    int times;
};
}
