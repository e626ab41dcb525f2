#pragma once
// What the taps in a node are about.

#include "core/base/DisplayObject.h"

struct ActsOn {
    std::int64_t thing = 0;             // as actsOn() of core/base/Haste.h has said. 0: nobody has
    std::int64_t sells = 0, price = 0;  // as costs() has said
    bool isGrey = false;                // it only tells why nothing goes
    bool isUnasked = false;             // as usesAnother() has said: he hasn't chosen that
};

bool saysClaim(const std::string& caption);  // 领取: it gives him what is his. core/ui/Button.cpp has the word
