#pragma once

#include "core/base/Panel.h"
#include "core/managers/UIDefine.h"

// A gain of power that rolls up above all screens. It takes no touches and closes automatically.
class PowerUI : public Panel {
public:
    using Panel::Panel;
    void updateFight(std::int64_t oldValue, std::int64_t newValue);  // a loss closes the pop-up at once
    void stepBack();  // makes room for something else; a gain that wasn't seen yet is shown again later

private:
    void build() override;
    void onPanelOpen() override;
    void update(float seconds) override;
    void coverTitle();
    void showRisingArrow(float x);
    void fadeAway();

    Child<Control> ui{this, "ui"}, bg{this, "ui/bg"}, numCon{this, "ui/numCon"}, addCon{this, "ui/addCon"};
    Foreground opensOver_{};
    std::int64_t oldValue_ = 0;
    bool isFading_ = false;  // the fade-out has begun: the number was shown long enough
};
