#pragma once
// Which functions are open to the player. funcNotice/FuncNotice.h announces new ones.
// Before a screen opens, funcOpen/Gate.h checks it.

#include "core/managers/UIManager.h"
#include "modules/funcOpen/FuncButtons.h"
#include "modules/master/ClosedEntry.h"

enum class FuncChange { add, remove };

namespace Event {
struct FuncOpenListInited {};  // the server has sent the list of open functions
// The server has opened this function, or its activity has begun.
struct OpenCertainFunc {
    SYSFUNCDEFINE functionId;
};
// The main screen's buttons may have changed: one function's, or all, because the server has sent its whole list.
struct NotifyNewFuncOpen {
    FuncChange changeType;
    SYSFUNCDEFINE functionId{};
    std::vector<int> functionList = {};
};
// A new function's icon flies to a main button. The guide starts if that is the function's own (isMainBtn).
struct OpenFuncNotify {
    const BtnInfo& btnInfoCnf;
    int guideId;
    bool isMainBtn;
};
struct ResFindBackNetworkDataRefresh {};  // requests the list of missed awards again
}

namespace FuncOpen {

bool checkSysFuncOpen(SYSFUNCDEFINE function);
// Is the function open, and its entry not closed by the server?
bool checkFuncOpenWithoutClose(std::optional<SYSFUNCDEFINE> function, ClosedEntry entry = ENTRY_NONE);
std::string getOpenCondition(SYSFUNCDEFINE function);  // the message why it isn't open; empty if it is
int getSysFuncOpenLv(SYSFUNCDEFINE function);

void notifyFuncStateChange(SYSFUNCDEFINE function, bool isOpen);  // for functions that come and go with an activity

}

// Further conditions for functions and buttons. A feature adds its own:
//     funcConditions().openWhile(SEVENDAYLOGIN, isCanOpen);
class FuncConditions {
public:
    void openWhile(SYSFUNCDEFINE function, Call<bool()> holds);  // checked when the server opens the function
    void showWhile(FUNCBTNDEFINE button, Call<bool()> holds);    // checked when the main screen arranges its buttons

    bool checkOperateActivityOpen(SYSFUNCDEFINE function) const;  // openWhile()'s condition holds
    bool allowsButton(FUNCBTNDEFINE button) const;

private:
    std::map<SYSFUNCDEFINE, Call<bool()>> functions_;
    std::map<FUNCBTNDEFINE, Call<bool()>> buttons_;
};

FuncConditions& funcConditions();
