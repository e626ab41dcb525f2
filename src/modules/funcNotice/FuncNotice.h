#pragma once
// The preview of the next function, and the show that presents a new one.

#include "platform/base/Call.h"

#include <cstdint>

namespace Event {
// What is previewed may have changed.
struct FuncNoticeUpdate {
    int preFunctionId = 0, functionId = 0;
};
}

struct FunctionShow {
    int showId = 0;               // a row of funcopen_show
    bool isNewEquip = false;      // it shows a piece of equipment,
    std::int64_t gainItemId = 0;  // which is used from the bag when the show closes
    Call<void()> callback = {};   // when it closes
};

namespace FuncNotice {

// Least answer: without its screen a show is over at once.
inline void openFunctionNoticeFinishUI(const FunctionShow& show) {
    if (show.callback) show.callback();
}

}
