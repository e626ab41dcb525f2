#pragma once

#include <string>

namespace Event {
// The main screen's groups of buttons slide off the edges of the screen, and back.
struct ShrinkAllLayerEvent {
    bool isNotNeedMoveAct = false;  // the buttons vanish without sliding
};
struct ResetShrinkAllLayerEvent {};

struct SwitchToSkillLayer {};  // the lower right corner shows the skills again

struct MainUIShowCollectBar {
    double singTime = 0;  // seconds of gathering
    std::string singDescribe;
};
struct MainUIHideCollectBar {};

struct MainUIConvoyEffect {  // shows or hides the escort's sign
    bool flag;
};
}
