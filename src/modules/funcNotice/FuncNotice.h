#pragma once
// The preview of the next function, and how a new one is announced.

#include "config/FuncOpenShowRow.h"
#include "config/FunctionNoticeRow.h"
#include "core/managers/UIDefine.h"
#include "modules/funcOpen/FuncButtons.h"
#include "modules/funcOpen/FunctionShow.h"
#include "modules/master/OutlastsLoss.h"
#include "platform/base/Call.h"

#include <cstdint>
#include <optional>

namespace Event {
// What is previewed may have changed.
struct FuncNoticeUpdate {
    int preFunctionId = 0, functionId = 0;
};
struct FunctionShowEnded {};  // the show that presented a function or a piece of equipment has closed
}

// Which function comes next: moduleInfo<FuncNoticeInfo>(). Questions without a function are about that one.
struct FuncNoticeInfo : OutlastsLoss<FuncNoticeInfo> {
    using Function = std::optional<int>;
    struct Attribute {
        int attId = 0;
        std::string name;
        std::int64_t val = 0;
        int order = 0;
    };

    int functionId = -1;  // 0: all are open; -1: not known

    void updateFuncNotice(int funcId);

    const FunctionNoticeRow* getResInfo(Function funcId = {}) const;
    std::string getFuncOpenCond(Function funcId = {}) const;
    const FunctionNoticeTipRow* getTipInfo(Function funcId = {}) const;
};

namespace FuncNoticeDefine {
bool isFuncNoticeLvEnough();  // a newcomer's first steps go without a preview
}

namespace FuncNotice {
void onFuncOpenNotify(SYSFUNCDEFINE function);  // announces it by a guide, a pop-up or a show; opens nothing
void openFunctionNoticeFinishUI(const FunctionShow& show);
}

// What the pop-up of a new function shows, and calls when it closes.
struct NewFunction {
    const BtnInfo* btnInfoCnf = nullptr;
    bool isMainBtn = true;
    Call<void()> callback = {};
    std::string use = {};  // what it is good for
};

SCREEN(FuncOpenUI, NewFunction);

// As far left as the main screen's widget has slid. Without a function it tells of the one that comes next.
SCREEN(FunctionNoticeTipUI, float posX, std::optional<int> functionId);
