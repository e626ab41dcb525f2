#pragma once
// The preview of the next function, and the show that presents a new one.

#include "config/FunctionNoticeRow.h"
#include "core/managers/UIDefine.h"
#include "core/utils/Lang.h"
#include "platform/base/Call.h"

#include <cstdint>

namespace Event {
// What is previewed may have changed.
struct FuncNoticeUpdate {
    int preFunctionId = 0, functionId = 0;
};
}

// Which function comes next: moduleInfo<FuncNoticeInfo>(). Least answer: nobody asks the server yet.
struct FuncNoticeInfo {
    int functionId = -1;  // 0: all are open; -1: not known

    const FunctionNoticeRow* getResInfo() const { return conf::function_notice().find(functionId); }
    std::string getFuncOpenCond() const {
        constexpr int textAtLevel = 13503, textNotOpen = 100214;
        return getResInfo() ? lang(textAtLevel, getResInfo()->end_level) : lang(textNotOpen);
    }
};

namespace FuncNoticeDefine {
inline bool isFuncNoticeLvEnough() { return true; }  // Least answer: it is previewed at any level.
}

SCREEN(FunctionNoticeTipUI, float posX);  // as far left as the main screen's widget has slid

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
