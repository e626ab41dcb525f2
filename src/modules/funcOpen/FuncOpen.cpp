/*
 * Tells whether a function is open, and if not, why. Both lists of FuncOpenInfo have to contain
 * it. FuncConditions keeps the extra conditions that features register; FuncOpenInfo asks for them
 * when it lists a function or arranges the buttons.
 */
#include "modules/funcOpen/FuncOpen.h"

#include "config/FunctionOpenRow.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/master/Master.h"

bool FuncOpen::checkSysFuncOpen(SYSFUNCDEFINE function) {
    const FuncOpenInfo& info = kept<FuncOpenInfo>();
    if (info.isClientFuncOpen(function) && info.isServerFuncOpen(function)) return true;
    // Reached only if the function isn't open; an open one returns before its row is looked up.
    if (!conf::function_open().find(function)) {
        fail("config（function_open） funcId = " + std::to_string(function) + " is error!");
    }
    return false;
}

bool FuncOpen::checkFuncOpenWithoutClose(std::optional<SYSFUNCDEFINE> function, ClosedEntry entry) {
    // Without a function, the entry alone decides.
    return (!function || checkSysFuncOpen(*function)) && !master().isClosedEntry(entry);
}

std::string FuncOpen::getOpenCondition(SYSFUNCDEFINE function) {
    constexpr int textNoActivity = 100368;
    if (checkSysFuncOpen(function)) return "";
    // The function is unlocked, but its activity isn't running.
    if (kept<FuncOpenInfo>().isServerFuncOpen(function)) return lang(textNoActivity);
    return conf::function_open().at(function).open_condition;
}

int FuncOpen::getSysFuncOpenLv(SYSFUNCDEFINE function) { return conf::function_open().at(function).open_level; }

void FuncOpen::notifyFuncStateChange(SYSFUNCDEFINE function, bool isOpen) {
    // Changes only the client's list. A function that the server hasn't opened stays closed even
    // after this.
    if (isOpen) kept<FuncOpenInfo>().notifyNewFunc(function);
    else kept<FuncOpenInfo>().removeFuncByFuncId(function);
}

// ---- conditions

FuncConditions& funcConditions() { return kept<FuncConditions>(); }

// A second condition for the same function replaces the first; they don't add up.
void FuncConditions::openWhile(SYSFUNCDEFINE function, Call<bool()> holds) { functions_[function] = std::move(holds); }
void FuncConditions::showWhile(FUNCBTNDEFINE button, Call<bool()> holds) { buttons_[button] = std::move(holds); }

bool FuncConditions::checkOperateActivityOpen(SYSFUNCDEFINE function) const {
    auto* condition = findIn(functions_, function);
    return !condition || (*condition)();
}

bool FuncConditions::allowsButton(FUNCBTNDEFINE button) const {
    if (auto* condition = findIn(buttons_, button)) return (*condition)();
    // Without a condition a button is allowed, except for these two, which stay hidden until a
    // feature calls showWhile() for them.
    bool needsAnOccasion = button == FUNCBTNDEFINE::STAMINA || button == FUNCBTNDEFINE::FESTIVALACTIVITY2;
    return !needsAnOccasion;
}
