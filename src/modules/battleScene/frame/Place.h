#pragma once
// Where a part of the main screen stands, and whether it shows. Several things move and hide the same nodes, each in
// its own time. So each has its own offset and its own reason:
//     place = home + all offsets          visible = no reason to hide
// Nothing is ever read back from a node that moves, and whatever the order, a node ends at home.

#include "core/base/DisplayObject.h"

#include <array>
#include <bitset>

enum class Offset { notch, shrink, collapse, radar, closedUp, switchedAway, count };
enum class Hidden { byFeature, shrunk, byDialog, switchedAway, notDue, turnedAway, count };

struct Slide {
    float seconds = 0;  // 0: at once
    engine::Ease ease = engine::Ease::linear;
    Call<void()> then = {};  // not if another slide takes over
};

class Place {
public:
    static Place& of(DisplayObject& node);  // the first time, where the node stands becomes its home

    void shift(Offset which, Vec2 to, const Slide& slide = {});
    Vec2 shifted(Offset which) const { return shifts_[std::size_t(which)].by; }  // so far, at this moment
    void hide(Hidden reason, bool hidden);
    bool isHidden(Hidden reason) const { return reasons_[std::size_t(reason)]; }

    // Out by so much, where it is hidden, without taking taps on its way; and from wherever it is back in.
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
