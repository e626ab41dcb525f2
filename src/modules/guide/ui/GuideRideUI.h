#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"

// Teaches the upward swipe for mounting. The player mounts when he has swiped, or after ten seconds.
class GuideRideUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override;
    void onTouch(const TouchRecord& touch);
    void mount();

    Child<DisplayObject> finger{this, "finger"};
    Child<Label> tipstxt{this, "tipstxt"};
    std::optional<Vec2> beginTouchPos_;
};
