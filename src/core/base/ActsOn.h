#pragma once
// What the taps in a node are about, as actsOn() of core/base/Haste.h has said. 0: nobody has.

#include "core/base/DisplayObject.h"

struct ActsOn {
    std::int64_t thing = 0;
};
