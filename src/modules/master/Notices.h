#pragma once

namespace Event {
struct RefreshJumpTimes { int times; };                 // how often the player may still jump
}
