#pragma once
// The position and visibility of a part of the main screen. Several features move and hide the same nodes at the same
// time. So each has its own offset and its own reason:
//   position = home + all offsets          visible = no reason to hide
// No position is ever read from a moving node, so a node always returns to its home.

#include "core/base/DisplayObject.h"

#include <array>
#include <bitset>

enum class Offset { notch, shrink, collapse, radar, emptyRow, switchedAway, count };
enum class Hidden { byFeature, shrunk, byDialog, switchedAway, notNeeded, behindPanel, count };

struct Slide {
    float seconds = 0;  // 0: at once
    engine::Ease ease = engine::Ease::linear;
    Call<void()> then = {};  // called at the end, unless another slide replaces this one
};

class Placement {
public:
    static Placement& of(DisplayObject& node);  // at the first call the node's position becomes its home

    void setOffset(Offset which, Vec2 to, const Slide& slide = {});
    // in the middle of a slide: the present value
    Vec2 offset(Offset which) const { return shifts_[std::size_t(which)].by; }
    void hide(Hidden reason, bool hidden);
    bool isHidden(Hidden reason) const { return reasons_[std::size_t(reason)]; }

    // slideAway() moves the node by that offset, and then hides it. Meanwhile it takes no taps.
    void slideAway(Offset which, Hidden reason, Vec2 by, float seconds);
    void slideBack(Offset which, Hidden reason, float seconds);

private:
    struct Shift {
        Vec2 by;
        WeakRef<engine::Action> slide;
    };
    void put();

    DisplayObject* node_ = nullptr;
    Vec2 home_;
    std::array<Shift, std::size_t(Offset::count)> shifts_;
    std::bitset<std::size_t(Hidden::count)> reasons_;
};
