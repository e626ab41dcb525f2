#pragma once
// Which functions are open to the player, and which buttons the main screen shows for them.

#include "core/Kept.h"
#include "modules/funcOpen/FuncButtons.h"

#include <set>

// A function is open when the server has opened it and the client lists it.
// The client leaves out, and later adds, those that come and go with an activity.
class FuncOpenInfo {
public:
    void reset();

    void synOpenFuncList(const std::vector<int>& functions);  // all that the server has opened
    void newFuncOpen(SYSFUNCDEFINE function);                 // the server opens one more
    void notifyNewFunc(SYSFUNCDEFINE function);               // the client lists one
    void removeFuncByFuncId(SYSFUNCDEFINE function);          // or takes it off its list

    bool isServerFuncOpen(SYSFUNCDEFINE function) const;
    bool isClientFuncOpen(SYSFUNCDEFINE function) const;
    const std::vector<SYSFUNCDEFINE>& openList() const { return openList_; }

    // The activity row comes in its final order; the others in the order of opening, and a button may stand twice.
    FuncRows getMainUIOpenFuncList();
    FuncButtons refreshActivityClassfy(FuncButtons row);  // orders the activity row, and folds it
    const FuncButtons& overflow() const { return overflow_; }

private:
    void tellOpened(SYSFUNCDEFINE function) const;

    std::set<SYSFUNCDEFINE> serverOpenList_{CONVOYTITLE};
    std::vector<SYSFUNCDEFINE> openList_;
    FuncButtons overflow_ = FuncOpenDefine::WELFARE_LIST();
};
