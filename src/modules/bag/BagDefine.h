#pragma once

#include "core/ui/SharedEffects.h"

namespace BagDefine {

constexpr int PER_NUM = 6, MIN_BAG_LINE = 5;  // cells in a row of the bag; the minimum of rows
constexpr int TIDY_CD = 5;                    // seconds until the bag can be tidied again
constexpr int ITEM_DISCARD_EFFECT_ID = effects::failure;
constexpr int ROLE_LV_UP_DAN_ID = 1511001;

}
