#pragma once
// What the world, and features too, ask of the main screen.

#include <string>

namespace Event {
// Its groups slide off the window's edges, and come back.
struct ShrinkAllLayerEvent {
    bool isNotNeedMoveAct = false;  // they vanish at once
};
struct ResetShrinkAllLayerEvent {};

struct SwitchToSkillLayer {};  // the lower right corner shows the skills again

// A bar fills while the player gathers.
struct MainUIShowCollectBar {
    double singTime = 0;  // seconds
    std::string singDescribe;
};
struct MainUIHideCollectBar {};

struct MainUIConvoyEffect {
    bool flag;
};
}
