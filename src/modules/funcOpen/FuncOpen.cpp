#include "modules/funcOpen/FuncOpen.h"

#include "core/Kept.h"
#include "core/managers/UIManager.h"

#include <set>

struct FuncOpenInfo {
    std::set<SYSFUNCDEFINE> closed;
};

// The server opens all of them from the start as long as it doesn't tell which.
bool FuncOpen::checkSysFuncOpen(SYSFUNCDEFINE function) {
    if (moduleInfo<FuncOpenInfo>().closed.contains(function)) return false;
    return !uiManager().checkSysFuncOpen || uiManager().checkSysFuncOpen(function);
}

void FuncOpen::notifyFuncStateChange(SYSFUNCDEFINE function, bool on) {
    if (on) moduleInfo<FuncOpenInfo>().closed.erase(function);
    else moduleInfo<FuncOpenInfo>().closed.insert(function);
}

void FuncOpen::onFuncOpenNotify(SYSFUNCDEFINE function) { notifyFuncStateChange(function, true); }
