#pragma once
// Which functions are open to the player already. How a new one is announced: funcNotice/FuncNotice.h.
//     if (!Gate().func(RUNE).entry(ENTRY_CHAR).ask()) return;            before a screen opens: funcOpen/Gate.h

#include "core/managers/UIManager.h"
#include "modules/funcOpen/FuncButtons.h"
#include "modules/master/ClosedEntry.h"

enum class FuncChange { add, remove };

namespace Event {
struct FuncOpenListInited {};  // the server has told which are open
// One more is open, or would be if its activity ran.
struct OpenCertainFunc {
    SYSFUNCDEFINE functionId;
};
// The main screen's buttons have changed: by one function, or by the server's whole list.
struct NotifyNewFuncOpen {
    FuncChange changeType;
    SYSFUNCDEFINE functionId{};
    std::vector<int> functionList = {};
};
// The pop-up of a new function has closed. Its icon flies to its place, and at a main button the guide starts.
struct OpenFuncNotify {
    const BtnInfo& btnInfoCnf;
    int guideId;
    bool isMainBtn;
};
struct ResFindBackNetworkDataRefresh {};  // what can be retrieved depends on what is open
}

namespace FuncOpen {

bool checkSysFuncOpen(SYSFUNCDEFINE function);
bool checkFuncOpenWithoutClose(std::optional<SYSFUNCDEFINE> function, ClosedEntry entry = ENTRY_NONE);
std::string getOpenCondition(SYSFUNCDEFINE function);  // what is told while it isn't open; else empty
int getSysFuncOpenLv(SYSFUNCDEFINE function);

void notifyFuncStateChange(SYSFUNCDEFINE function, bool isOpen);  // for those that come and go with an activity

}

// What else has to hold, told by the feature that knows, in its list of what it adds:
//     funcConditions().openWhile(SEVENDAYLOGIN, isCanOpen);
class FuncConditions {
public:
    void openWhile(SYSFUNCDEFINE function, Call<bool()> holds);  // asked when the server opens it
    void showWhile(FUNCBTNDEFINE button, Call<bool()> holds);    // asked when the main screen lays its buttons

    bool checkOperateActivityOpen(SYSFUNCDEFINE function) const;
    bool allowsButton(FUNCBTNDEFINE button) const;

private:
    std::map<SYSFUNCDEFINE, Call<bool()>> functions_;
    std::map<FUNCBTNDEFINE, Call<bool()>> buttons_;
};

FuncConditions& funcConditions();
