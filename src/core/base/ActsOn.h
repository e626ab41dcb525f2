#pragma once
// What taps on a node do, as its screen has told with the functions of core/base/TapMeaning.h.

#include "core/base/DisplayObject.h"

struct ActsOn {
    std::int64_t thing = 0;             // of actsOn(); 0: not told
    std::int64_t sells = 0, price = 0;  // of costs()
    bool isGrey = false;                // disabled: a tap only tells why
    bool isUnasked = false;             // it uses something that the player didn't choose himself
};

bool saysClaim(const std::string& caption);  // 领取: it gives the player what is his. core/ui/Button.cpp has the word
