#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"

// The icon on the main screen that opens the player's treasure maps. An arrow reminds players who stand still.
class TreasureIcons : public Panel {
public:
    using Panel::Panel;
    void openIconTimer();  // restarts the time until the reminder

private:
    void build() override;
    void initLayout() override;
    void forgetGuide();
    void tick();

    Child<Button> icon{this, "icon"};
    Ref<TimerRecord> timer_;
    int idleSeconds_ = 0, lastMap_ = 0;
    Vec2 lastPlace_;
};
