#pragma once
// The presentation of a new function or a piece of equipment, in front of everything else.

#include "core/managers/UIDefine.h"
#include "platform/base/Call.h"

#include <cstdint>

struct FunctionShow {
    int showId = 0;  // a row of funcopen_show
    bool isNewEquip = false;
    std::int64_t gainItemId = 0;  // the blueprint that is used when the presentation closes
    Call<void()> callback = {};   // called when the presentation closes
    // Checked after the wait for a fight's end; false: it closes at once, and puts nothing on
    Call<bool()> isStillNew = [] { return true; };
};

SCREEN(FunctionNoticeFinishUI, FunctionShow);
