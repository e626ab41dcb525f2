#pragma once

#include "core/base/Layer.h"
#include "core/ui/ScrollView.h"

#include <array>

// Shows one page of many at a time. Three nodes serve them all: the page in view and its neighbours. Its owner turns
// the pages, a drag doesn't; after each turn it tells Event::ScrollEvent.
class DupPage : public ScissorNode {
public:
    using DrawPage = Call<void(Control& slot, int page)>;  // sets all of it; pages count from 1

    // It takes the place of the model of a page.
    static Ref<DupPage> createPage(Control& model, int count, DrawPage draw);
    DupPage(int count, DrawPage draw) : ScissorNode("page"), count_(count), draw_(std::move(draw)) {}

    void jumpItem(int page);            // at once, and all are drawn anew; nothing shows for one that doesn't exist
    void jumpOnePageByAnima(int page);  // slides one page towards it, unless it is sliding already
    int getCurrPageIndex() const { return current_; }
    Control* getItem(int page) const;  // nullptr: no node shows it
    bool isLeft() const { return current_ <= 1; }
    bool isRight() const { return current_ >= count_; }

private:
    static constexpr int slotCount = 3;
    struct Slot {
        Ref<Control> node;
        int page = 0;  // 0: none
    };

    void fillWindow();
    Vec2 placeOf(int page) const { return {float(page - current_) * getContentSize().width, 0}; }

    const int count_;
    DrawPage draw_;
    std::array<Slot, slotCount> slots_;
    int current_ = 0;
    bool isSliding_ = false;
};
