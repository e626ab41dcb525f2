/*
 * Keeps two lists, the functions that the server has opened and those that the client currently
 * offers, and builds the main screen's rows from what is in both. The server's packets change both
 * lists, whereas activities add to and remove from the client's list alone. Changes are stored
 * before their events are dispatched, so listeners can query the new state at once. Arranging the
 * rows also updates overflow_, which the folded ACTIVITY group reads.
 */
#include "modules/funcOpen/FuncOpenInfo.h"

#include "config/FunctionOpenRow.h"
#include "core/Config.h"
#include "core/ui/Badges.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkUtil.h"

// Functions that this client never opens, whatever the server says.
static constexpr std::array<SYSFUNCDEFINE, 0> CLIENT_TEMP_CLOSE_FUNC{};

static bool isClientTempClose(SYSFUNCDEFINE function) { return contains(CLIENT_TEMP_CLOSE_FUNC, function); }
static bool isHiddenFromReview(SYSFUNCDEFINE function) { return function == WELFAREHALL && SdkUtil::isTishenServer(); }

// After a lost connection, the functions stay open until the server has sent the new list. Otherwise, buttons would
// turn grey.
void FuncOpenInfo::reset() {
    if (master().login().isReconnecting()) return;
    // CONVOYTITLE counts as opened by the server from the start, so the client's list alone
    // decides whether it is open.
    serverOpenList_ = {CONVOYTITLE};
    openList_.clear();
}

// ---- opening and closing

void FuncOpenInfo::synOpenFuncList(const std::vector<int>& functions) {
    serverOpenList_ = {CONVOYTITLE};
    openList_.clear();
    for (int number : functions) {
        auto function = SYSFUNCDEFINE(number);
        if (isClientTempClose(function)) continue;
        serverOpenList_.insert(function);
        // If the condition fails, the function stays in the server's list, so a later
        // notifyNewFunc() is enough to open it.
        if (funcConditions().checkOperateActivityOpen(function)) openList_.push_back(function);
    }
    eventBus().dispatch(Event::FuncOpenListInited{});
}

void FuncOpenInfo::newFuncOpen(SYSFUNCDEFINE function) {
    // insert() reports whether the function is new, so a repeated message from the server has no
    // effect and raises no events.
    if (isClientTempClose(function) || !serverOpenList_.insert(function).second) return;
    // An activity may have listed the function before the server opened it; it must not be listed
    // twice.
    bool listed = contains(openList_, function);
    if (!listed && funcConditions().checkOperateActivityOpen(function)) openList_.push_back(function);
    tellOpened(function);
}

void FuncOpenInfo::notifyNewFunc(SYSFUNCDEFINE function) {
    if (contains(openList_, function)) return;
    openList_.push_back(function);
    tellOpened(function);
}

// If a function has a pop-up, its button appears when the icon has flown there. All others appear at once.
void FuncOpenInfo::tellOpened(SYSFUNCDEFINE function) const {
    eventBus().dispatch(Event::OpenCertainFunc{function});
    const FunctionOpenRow* row = conf::function_open().find(function);
    // The server's list is checked because notifyNewFunc() may come first. In that case
    // newFuncOpen() calls this again later, and the button is announced then.
    if (row && row->type != Announcement::popUp && row->btn_id > 0 && isServerFuncOpen(function)) {
        eventBus().dispatch(Event::NotifyNewFuncOpen{FuncChange::add, function});
    }
}

void FuncOpenInfo::removeFuncByFuncId(SYSFUNCDEFINE function) {
    auto listed = std::ranges::find(openList_, function);
    if (listed == openList_.end()) return;
    // The server's list keeps the function, so it can return with its activity. A function that
    // wasn't listed raises no event.
    openList_.erase(listed);
    eventBus().dispatch(Event::NotifyNewFuncOpen{FuncChange::remove, function});
}

bool FuncOpenInfo::isServerFuncOpen(SYSFUNCDEFINE function) const {
    return serverOpenList_.contains(function) && !isHiddenFromReview(function);
}

bool FuncOpenInfo::isClientFuncOpen(SYSFUNCDEFINE function) const {
    return contains(openList_, function) && !isHiddenFromReview(function);
}

// ---- the main screen's rows

static bool mayShow(FUNCBTNDEFINE button) {
    if (button == FUNCBTNDEFINE::RESDOWNLOAD) return config().IsExt;
    return funcConditions().allowsButton(button);
}

FuncRows FuncOpenInfo::getMainUIOpenFuncList() {
    FuncRows rows;
    for (SYSFUNCDEFINE function : openList_) {
        const FunctionOpenRow* row = conf::function_open().find(function);
        if (!row || !isServerFuncOpen(function)) continue;
        // A closed entry hides only the button; checkSysFuncOpen() still reports the function as
        // open.
        if (master().isClosedEntry(FuncOpenDefine::backstageEntry(function))) continue;
        auto button = FUNCBTNDEFINE(row->btn_id);
        std::optional<FuncRow> place = FuncOpenDefine::rowOf(button);
        if (place && mayShow(button)) rows[*place].push_back(button);
    }
    // Needed even for an empty row, because it also clears what overflowed last time.
    rows[ROW_ACTIVITY] = refreshActivityClassfy(rows[ROW_ACTIVITY]);
    return rows;
}

// If there are two or more festival buttons, one button replaces them all. Returns the removed ones.
static FuncButtons foldFestivals(FuncButtons& row) {
    // Counts the open festivals in the client's list, not in the row. A single one keeps its own
    // button.
    if (FuncOpenDefine::getClassifyOpenNum(BtnGroup::FESTIVAL_ACTIVITY) <= 1) return {};
    FuncButtons festivals = FuncOpenDefine::CLASSIFY(BtnGroup::FESTIVAL_ACTIVITY), folded, staying;
    for (FUNCBTNDEFINE button : row) (contains(festivals, button) ? folded : staying).push_back(button);
    row = staying;
    // FESTIVALACTIVITY may now be in the row twice. That does no harm, since the caller takes each
    // button once from FuncIconShowOrder().
    row.push_back(FUNCBTNDEFINE::FESTIVALACTIVITY);
    return folded;
}

// Returns the folded festival buttons, then the row's other buttons from right to left.
FuncButtons FuncOpenInfo::refreshActivityClassfy(FuncButtons row) {
    constexpr int max = FuncOpenDefine::ACTIVITY_LINE_MAX_NUM, staying = max - 1;
    FuncButtons folded = foldFestivals(row);
    FuncButtons ordered = FuncOpenDefine::FuncIconShowOrder();
    std::erase_if(ordered, [&](FUNCBTNDEFINE button) { return !contains(row, button); });
    overflow_.clear();
    if (std::ssize(ordered) > max) {
        // Copied before CLASSIFY is inserted, or CLASSIFY would be part of its own group. With
        // seven buttons A to G, E, F and G overflow and the order becomes A B C D CLASSIFY E F G;
        // with five, nothing folds.
        overflow_.assign(ordered.begin() + staying, ordered.end());
        ordered.insert(ordered.begin() + staying, FUNCBTNDEFINE::CLASSIFY);
    }
    // The overflowed buttons are returned too: the example gives G F E CLASSIFY D C B A after the
    // festivals.
    folded.insert(folded.end(), ordered.rbegin(), ordered.rend());
    return folded;
}
