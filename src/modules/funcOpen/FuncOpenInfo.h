#pragma once
// A function is open if the server has opened it and the client lists it. Functions of an activity are listed only
// while the activity runs.

#include "core/Kept.h"
#include "modules/funcOpen/FuncButtons.h"

#include <set>

class FuncOpenInfo : public NewAtLogin {
public:
    void reset();

    void synOpenFuncList(const std::vector<int>& functions);  // replaces the server's list and the client's
    void newFuncOpen(SYSFUNCDEFINE function);                 // the server opens another one
    void notifyNewFunc(SYSFUNCDEFINE function);               // adds it to the client's list
    void removeFuncByFuncId(SYSFUNCDEFINE function);          // removes it from the client's list

    bool isServerFuncOpen(SYSFUNCDEFINE function) const;
    bool isClientFuncOpen(SYSFUNCDEFINE function) const;
    const std::vector<SYSFUNCDEFINE>& openList() const { return openList_; }

    // The activity row is in its final order. The other rows are in the order of opening, and may contain a button
    // twice.
    FuncRows getMainUIOpenFuncList();
    FuncButtons refreshActivityClassfy(FuncButtons row);  // sorts the activity row, and folds it
    const FuncButtons& overflow() const { return overflow_; }

private:
    void tellOpened(SYSFUNCDEFINE function) const;

    std::set<SYSFUNCDEFINE> serverOpenList_{CONVOYTITLE};
    std::vector<SYSFUNCDEFINE> openList_;
    FuncButtons overflow_ = FuncOpenDefine::WELFARE_LIST();
};
