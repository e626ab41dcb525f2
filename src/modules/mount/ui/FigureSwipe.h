#pragma once

#include "core/ui/Drag.h"

// Lets the player browse figures: the shown one follows his finger sideways until the next or the previous one comes.
class FigureSwipe {
public:
    Call<bool()> mayBegin;            // false: the figure can't be dragged now
    Call<void(float pulled)> follow;  // in each frame: how far the finger has pulled the figure to the right
    Call<bool()> isFirst;             // there is no previous figure
    Call<void(int by)> browse;        // 1: to the next figure, -1: to the previous one
    Call<void()> slideBack;           // the finger has left the figure, or was lifted too early

    void watch(Control& place);  // a finger that touches the place drags the figure
    void end() { drag_.end(); }

private:
    void pull(float pulled);
    void release(float pulled);

    Drag drag_;
    bool hasMoved_ = false;
};
