#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/ui/ScrollView.h"
#include "modules/item/Award.h"

// a new window with awards ignores taps for this long: they are still meant for the previous one
inline constexpr double secondsToSeeAwards = 0.2;

// Cells with names, in centred lines; or in a single line if the view is horizontal. They scroll if they don't fit.
class AwardCells {
public:
    float fadeStep = 0.05f, fadeTime = 0.15f;  // seconds; fadeStep: the delay from each cell to the next
    void fill(ScrollView& view, const Awards& awards);
    const std::vector<ItemGrid*>& cells() const { return cells_; }

private:
    Skin model_;
    std::vector<ItemGrid*> cells_;
};

class ShowAwardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const ShownAwards& shown);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }
    bool maskLayerCb() override {
        leave(false);
        return false;
    }

private:
    void build() override;
    void onHide() override;
    void leave(bool byButton);
    void fill();

    Child<Label> title{this, "title"};
    Child<RichText> line{this, "line"};
    Child<ScrollView> view{this, "awards"};
    Child<Button> btnOk{this, "btnOk"}, close{this, "close"};
    AwardCells cells_;
    ShownAwards shown_;
    long filledFrame_ = -1;
};

class ItemViewTipsUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const ItemView& shown);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    Child<Control> tips{this, "tips"};
    Child<Label> title{this, "tips/title"};
    Child<ScrollView> view{this, "tips/awards"};
    AwardCells cells_;
};
