/*
 * Joins two collections by key: the pages that features register and the activities now running. A
 * page is open while its key is running and its own function, if it has one, is open too. Starting
 * or closing an activity changes the running map first, then tells the function system, the main
 * screen and the red dots, which look the state up again. A key without a registered page is
 * handled like a page without a function.
 */
#include "modules/festivalActivity/FestivalTabs.h"

#include "core/ui/Helpers.h"
#include "modules/battleScene/Hud.h"
#include "modules/festivalActivity/ui/FestivalUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"

static constexpr int textNotRunning = 100856;

// ---- the tabs

FestivalTabs& festivalTabs() { return kept<FestivalTabs>(); }

FestivalTabs::FestivalTabs() {
    badges().add(badge, [] {
        auto open = festivalTabs().openTabs();
        return std::ranges::any_of(open, [](const FestivalTab* tab) { return tab->hasAward(); });
    });
}

// Called through add. The lambdas take a copy of the key, because the tab itself is moved into
// tabs_ at the end.
std::string FestivalTabs::registerTab(FestivalTab tab) {
    require(!find(tab.key), "two festival pages " + tab.key);
    std::string buttonBadge;
    if (tab.function != SYSFUNCDEFINE{}) {
        funcConditions().openWhile(tab.function, [key = tab.key] { return festivals().isRunning(key); });
    }
    if (tab.button != FUNCBTNDEFINE::NONE) {
        hud().addButton(tab.button, {.open = [key = tab.key] { FestivalActivity::openFestivalPage(key); }});
        buttonBadge = FuncOpenDefine::btnInfo(tab.button)->btnName;
        // The tab is looked up at each check: a kept pointer would dangle once another insert
        // moves the elements.
        badges().add(buttonBadge, [this, key = tab.key] { return hasAward(*find(key)); });
    }
    // Keeps tabs_ sorted, which openTabs relies on. A new tab goes behind those of equal order: 2
    // put into 1, 2, 3 lands just before the 3.
    tabs_.insert(std::ranges::upper_bound(tabs_, tab.order, {}, &FestivalTab::order), std::move(tab));
    return buttonBadge;
}

const FestivalTab* FestivalTabs::find(std::string_view key) const { return findIn(tabs_, key, &FestivalTab::key); }

bool FestivalTabs::isOpen(const FestivalTab& tab) const {
    return festivals().isRunning(tab.key) &&
           (tab.function == SYSFUNCDEFINE{} || FuncOpen::checkSysFuncOpen(tab.function));
}

bool FestivalTabs::hasAward(const FestivalTab& tab) const { return isOpen(tab) && tab.hasAward(); }

// The pointers go into tabs_ and hold until the next tab is registered.
std::vector<const FestivalTab*> FestivalTabs::openTabs() const {
    std::vector<const FestivalTab*> open;
    for (const FestivalTab& tab : tabs_) {
        if (isOpen(tab)) open.push_back(&tab);
    }
    return open;
}

// ---- running activities

FestivalInfo& festivals() { return kept<FestivalInfo>(); }

static SYSFUNCDEFINE functionOf(const std::string& key) {
    const FestivalTab* tab = festivalTabs().find(key);
    return tab ? tab->function : SYSFUNCDEFINE{};
}

// Also takes repeated announcements: try_emplace keeps an existing entry, so firstShow survives.
// The same id with a later end time just updates the entry and notifies the function; another id
// is announced like a new activity.
void FestivalInfo::start(const std::string& key, int activityId, std::int64_t endTime) {
    auto [place, isNew] = running_.try_emplace(key);
    bool isOther = isNew || place->second.activityId != activityId;
    place->second.activityId = activityId;
    place->second.endTime = endTime;
    SYSFUNCDEFINE function = functionOf(key);
    // Comes after the entry is written, since the condition given to openWhile asks isRunning.
    FuncOpen::notifyFuncStateChange(function == SYSFUNCDEFINE{} ? FESTIVALACTIVITY : function, true);
    if (!isOther) return;
    // the festival's button may have to appear
    eventBus().dispatch(Event::NotifyNewFuncOpen{FuncChange::add, FESTIVALACTIVITY});
    if (function == SYSFUNCDEFINE{}) eventBus().dispatch(Event::RefreshFestivalUI{});
    badges().refresh(FestivalTabs::badge);
}

// The entry goes first, so whoever hears the events finds the activity ended; closing it twice
// does nothing. The festival's button leaves with the last activity.
void FestivalInfo::closeFestivalActivity(const std::string& key) {
    if (running_.erase(key) == 0) return;
    SYSFUNCDEFINE function = functionOf(key);
    if (function != SYSFUNCDEFINE{}) FuncOpen::notifyFuncStateChange(function, false);
    eventBus().dispatch(Event::FestivalActivityClosed{key});
    if (running_.empty()) eventBus().dispatch(Event::NotifyNewFuncOpen{FuncChange::remove, FESTIVALACTIVITY});
    if (function == SYSFUNCDEFINE{}) eventBus().dispatch(Event::RefreshFestivalUI{});
    badges().refresh(FestivalTabs::badge);
}

void FestivalInfo::closeById(int activityId) {
    auto* found = findIf(running_, [&](const auto& one) { return one.second.activityId == activityId; });
    if (!found || functionOf(found->first) == SYSFUNCDEFINE{}) return;
    // A copy, because erase destroys the map's own key while closeFestivalActivity still needs it
    // for the event.
    closeFestivalActivity(std::string(found->first));
}

bool FestivalInfo::isRunning(const std::string& key) const { return running_.contains(key); }

bool FestivalInfo::checkHaveRunningActivity() const { return !running_.empty(); }

int FestivalInfo::activityId(const std::string& key) const {
    auto* found = findIn(running_, key);
    return found ? found->activityId : 0;
}

std::int64_t FestivalInfo::endTime(const std::string& key) const {
    auto* found = findIn(running_, key);
    return found ? found->endTime : 0;
}

bool FestivalInfo::isNew(const std::string& key) const {
    auto* found = findIn(running_, key);
    return found && found->firstShow;
}

void FestivalInfo::setFirstShowDone(const std::string& key) {
    auto* found = findIn(running_, key);
    if (!found || !std::exchange(found->firstShow, false)) return;
    badges().refresh(FestivalTabs::badge);
    const FestivalTab* tab = festivalTabs().find(key);
    if (tab && tab->button != FUNCBTNDEFINE::NONE) badges().refresh(FuncOpenDefine::btnInfo(tab->button)->btnName);
}

// ---- opening the window

bool FestivalActivity::isNewYearSeason() {
    engine::DateTime today = deviceClock().dateTime(gameClock().getServerTime().seconds);
    return today.month == 2 && today.day >= 14 && today.day <= 27;
}

void FestivalActivity::openFestivalUI(const std::string& key) {
    if (festivalTabs().openTabs().empty()) return refuse(textNotRunning);
    // An open window changes its page in place. Without a window, or with an empty key, openUI is
    // called.
    auto* window = uiManager().opened<FestivalUI>();
    if (window && !key.empty()) window->choosePage(window->tabIndex(key));
    else uiManager().openUI(Screen::FestivalUI, key);
}

// Checks running before the gate, so that an ended activity gets its own message. A page without a
// function is tested against the festival's.
void FestivalActivity::openFestivalPage(const std::string& key) {
    if (!festivals().isRunning(key)) return refuse(textNotRunning);
    SYSFUNCDEFINE function = functionOf(key);
    if (Gate().func(function == SYSFUNCDEFINE{} ? FESTIVALACTIVITY : function).checkOrSay()) openFestivalUI(key);
}
