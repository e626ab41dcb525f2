#pragma once

#include "core/frames/PageHost.h"
#include "core/ui/Button.h"

// A tab that the server has closed, or that has no page, is hidden.
class SettingsUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& tab);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override { pages_.hide(); }
    void selectUI(const std::string& tab);
    void updateEntry();
    RadioButton& button(std::string_view tab) const;

    Child<RadioButtonGroup> tabbar{this, "tabbar"};
    Child<Button> close{this, "close"};
    PageHost pages_{*this, 10};
    std::string current_;
};
