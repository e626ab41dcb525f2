#pragma once

#include "core/base/Layer.h"
#include "core/ui/ScrollView.h"

#include <array>

// Shows one of many pages at a time. It needs three nodes only: for the current page and its neighbours. The owner
// turns the pages; dragging doesn't. Each turn dispatches Event::ScrollEvent.
class DupPage : public ScissorNode {
public:
    using DrawPage = Call<void(Control& slot, int page)>;  // must set everything in the slot; pages count from 1

    // The pager takes the place of `model`, which each page copies.
    static Ref<DupPage> createPage(Control& model, int count, DrawPage draw);
    DupPage(int count, DrawPage draw) : ScissorNode("page"), count_(count), draw_(std::move(draw)) {}

    void jumpItem(int page);            // without sliding; redraws all. Shows nothing if the page doesn't exist
    void jumpOnePageByAnima(int page);  // slides by one page towards `page`, unless it is already sliding
    int getCurrPageIndex() const { return current_; }
    Control* getItem(int page) const;  // nullptr: that page has no node now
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
