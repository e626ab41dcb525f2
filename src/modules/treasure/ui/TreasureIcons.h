#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"

// On the main screen while the player hunts for treasure. A tap opens the map again; to who stands still it points by
// itself.
class TreasureIcons : public Panel {
public:
    using Panel::Panel;
    void openIconTimer();  // he is reminded only after another while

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
