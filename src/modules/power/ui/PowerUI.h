#pragma once

#include "core/base/Panel.h"
#include "core/managers/UIDefine.h"

// A gain of power that rolls up above all screens. It takes no touches and closes automatically.
class PowerUI : public Panel {
public:
    using Panel::Panel;
    void updateFight(std::int64_t oldValue, std::int64_t newValue);  // a loss closes it at once
    void stepBack();  // something else needs its place; it opens again after that

private:
    void build() override;
    void onPanelOpen() override;
    void update(float seconds) override;
    void showRisingArrow(float x);
    void fadeAway();

    Child<Control> ui{this, "ui"}, bg{this, "ui/bg"}, numCon{this, "ui/numCon"}, addCon{this, "ui/addCon"};
    Foreground opensOver_{};
    std::int64_t oldValue_ = 0;
    bool isFading_ = false;  // the number was shown long enough to be read
};
