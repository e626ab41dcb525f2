/*
 * A masked panel that pairs a group of radio buttons with a PageHost, which finds its pages by
 * name; the current page name and a parameter waiting for the next page are the state it carries
 * from one call to the next.
 */
#pragma once

#include "core/frames/PageHost.h"
#include "core/ui/Button.h"

namespace Summary {

class CharUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& pageName, int param);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }
    void onPrepare() override;

    void selectUI(const std::string& pageName);
    Panel* getChildUI(const std::string& pageName) const { return pages_.find(pageName); }  // nullptr: not built yet

private:
    void build() override;
    void onHide() override { pages_.hide(); }
    void onClear() override;
    void onClosedEntryUpdate();
    void onSelect(const std::string& pageName);
    void showPage();
    RadioButton& tab(const std::string& pageName) const;

    Child<RadioButtonGroup> left{this, "left"};
    Child<Button> close{this, "close"};

    // Closing the panel hides whatever this holds, and getChildUI looks pages up here without
    // building them.
    PageHost pages_{*this, 0};
    std::string current_;
    std::any param_;  // for the next page that is shown
};

}
