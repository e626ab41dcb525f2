#pragma once

#include "modules/marry/ui/ChooseTargetUI.h"
#include "modules/marry/ui/MarryResultUI.h"
#include "modules/marry/ui/MarryShowUI.h"
#include "modules/marry/ui/WeddingUI.h"

// The marriage window: choosing a partner, choosing a wedding, and the married couple. The tabs only show the current
// step. A fourth page introduces marriage.
class MarryMainUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& page);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    void updateSelect(const std::string& page);

    ChooseTargetUI target{*this};

private:
    void build() override;
    void onHide() override;
    void markStep(const std::string& page);

    Child<Control> tabs{this, "tabs"};

    WeddingUI wedding_{*this};
    MarryResultUI result_{*this};
    MarryShowUI introduction_{*this};
    const std::map<std::string, MarryPage*> pages_{
        {"target", &target}, {"wedding", &wedding_}, {"result", &result_}, {"showUI", &introduction_}};
};
