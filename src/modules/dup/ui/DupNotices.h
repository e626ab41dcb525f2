#pragma once

#include "core/ui/Label.h"
#include "modules/dup/Dup.h"

// Counts down the last seconds before a team enters its dungeon.
class DupEnterCDUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int seconds);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void count(int left);

    Child<Label> countDown{this, "countdown2/countdownnum"};
};

// A red banner that warns of a boss: for five seconds, or until the boss has fallen.
class DupWarningUI : public Panel {
public:
    using Panel::Panel;
    void onShow() {}

private:
    void build() override;

    Child<DisplayObject> banner{this, "banner"};
};

// Shown after a win in a tutorial dungeon, which has no result screen.
class DupVictoryUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    Child<Control> win{this, "win"};
    Child<DisplayObject> rays{this, "rays"};
};

// Any tap closes the bubble.
class DupRewardTipsUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const DupRewardTips& tips);
    unsigned uiEffect() override { return shown_.showMask ? UI_EFFECT_TOUCHCLOSE : UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override { isClickThrough = true; }
    void pointAt(DisplayObject& anchor);

    Child<Control> goods{this, "goods"}, grid{this, "goods/grid"};
    DupRewardTips shown_;
};
