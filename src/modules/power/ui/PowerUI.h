#pragma once

#include "core/base/Panel.h"
#include "core/managers/UIDefine.h"

// A rise of fight power, rolling up digit by digit over all screens. It takes no touches, and goes by itself.
class PowerUI : public Panel {
public:
    using Panel::Panel;
    void updateFight(std::int64_t oldValue, std::int64_t newValue);  // a loss takes it away at once
    void stepBack();  // something else takes its place; what he hasn't seen rolls up afterwards

private:
    void build() override;
    void onPanelOpen() override;
    void update(float seconds) override;
    void showRisingArrow(float x);
    void fadeAway();

    Child<Control> ui{this, "ui"}, bg{this, "ui/bg"}, numCon{this, "ui/numCon"}, addCon{this, "ui/addCon"};
    Foreground opensOver_{};
    std::int64_t oldValue_ = 0;
    bool isFading_ = false;  // its number has been read
};
