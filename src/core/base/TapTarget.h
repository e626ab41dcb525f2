#pragma once
// The effect of taps on a node, as set by the functions in core/base/TapMeaning.h.

#include "core/base/DisplayObject.h"

struct TapTarget {
    std::int64_t thing = 0;                 // an id, set by setTapTarget(); 0: not called
    std::int64_t soldThing = 0, price = 0;  // set by setPrice()
    bool isGrey = false;                    // disabled: a tap only tells why
    bool isAutoChosen = false;              // the button uses something that the player didn't choose himself
};

bool saysClaim(const std::string& caption);  // true for 领取, which claims an award
