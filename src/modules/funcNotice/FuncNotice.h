#pragma once
// The preview of the next function, and how a new one is announced.

#include "config/FuncOpenShowRow.h"
#include "config/FunctionNoticeRow.h"
#include "core/managers/UIDefine.h"
#include "modules/funcOpen/FuncButtons.h"
#include "modules/funcOpen/FunctionShow.h"
#include "modules/master/KeptOnReconnect.h"
#include "platform/base/Call.h"

#include <cstdint>
#include <optional>

namespace Event {
struct FuncNoticeUpdate {
    int preFunctionId = 0, functionId = 0;  // the previous one and the new one
};
struct FunctionShowEnded {};  // the presentation of a function or a piece of equipment has closed
}

// The function that opens next: kept<FuncNoticeInfo>(). By default, the methods below describe that one.
struct FuncNoticeInfo : KeptOnReconnect<FuncNoticeInfo> {
    using OptionalFunctionId = std::optional<int>;
    struct Attribute {
        int attId = 0;
        std::string name;
        std::int64_t val = 0;
        int order = 0;
    };

    int functionId = -1;  // 0: all are open; -1: not known

    void updateFuncNotice(int funcId);

    const FunctionNoticeRow* getResInfo(OptionalFunctionId funcId = {}) const;
    std::string getFuncOpenCond(OptionalFunctionId funcId = {}) const;
    const FunctionNoticeTipRow* getTipInfo(OptionalFunctionId funcId = {}) const;
    std::vector<Attribute> getFuncIncreaseAtt(OptionalFunctionId funcId = {}) const;  // what the function adds
};

namespace FuncNoticeDefine {
bool isFuncNoticeLvEnough();  // new players see no preview at first
}

namespace FuncNotice {
// Shows a guide, a pop-up or a presentation for a function that has opened.
void onFuncOpenNotify(SYSFUNCDEFINE function);
void openFunctionNoticeFinishUI(const FunctionShow& show);  // presents what is new
}

// The data of a new function's pop-up, and what to call when it closes.
struct NewFunction {
    const BtnInfo* btnInfoCnf = nullptr;
    bool isMainBtn = true;
    Call<void()> callback = {};
    std::string use = {};  // what the function is for, as a text
};

SCREEN(FuncOpenUI, NewFunction);

// posX: x of the main screen's preview, which the window stays beside; functionId: by default, the next function
SCREEN(FunctionNoticeTipUI, float posX, std::optional<int> functionId);
