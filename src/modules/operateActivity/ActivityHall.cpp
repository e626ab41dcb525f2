/*
 * Gathers the tabs of temporary activities from the functions that features have added, and shows
 * them in one window. Nothing is cached: activities() calls each function anew, and the badge, the
 * entry check and the window's tabs all build on it. When a feature's events fire, add() turns
 * them into OperateActivityListChange, which refreshes the open window and the function's open
 * state.
 */
#include "modules/operateActivity/ActivityHall.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/operateActivity/OperateActivityInfo.h"

ActivityHall& activityHall() { return kept<ActivityHall>(); }

const ActivityTemplate* ActivityHall::findTemplate(const std::string& number) const {
    return findIn(templates_, number);
}

std::vector<TabInfo> ActivityHall::activities() const {
    std::vector<TabInfo> all;
    for (const List& list : lists_) {
        // Each call returns a fresh list, so its entries can be moved out.
        for (TabInfo& activity : list()) all.push_back(std::move(activity));
    }
    return all;
}

bool ActivityHall::hasAward() const {
    // While the function or its entry is closed, awards inside the hall raise no badge.
    bool isOpen = FuncOpen::checkSysFuncOpen(OPERATE_ACTIVITY) && !master().isClosedEntry(ENTRY_ACTIVITY);
    return isOpen && std::ranges::any_of(activities(), [](const TabInfo& activity) { return activity.isRed(); });
}

bool OperateActivity::openOperateActivityHall() {
    constexpr int textNoActivity = 100368;
    auto hasSome = [] { return !activityHall().activities().empty(); };
    // The window opens only if the gate passes; the empty key asks for no particular tab.
    return Gate().func(OPERATE_ACTIVITY).when(hasSome, textNoActivity).checkOrSay() &&
           uiManager().openUI(Screen::OperateActivityHallUI, "");
}

namespace {

// Opens at the first activity with an award to take.
class OperateActivityHallUI : public FrameOfOpenActivity {
public:
    using FrameOfOpenActivity::FrameOfOpenActivity;

private:
    std::vector<TabInfo> getTabInfos() override { return activityHall().activities(); }
    void addEvents() override {
        constexpr int textSpecialEvents = 50148001;
        setTitle(lang(textSpecialEvents));
        listen<Event::OperateActivityListChange, Event::EnterGameStart>(&OperateActivityHallUI::refreshTabs);
        listen(&OperateActivityHallUI::followState);
        listen<Event::PassDay>([this](auto&) { refreshView(); });  // the page needs the new day's times and offers
    }

    // After a lost connection the activities arrive one by one: the page stays until all are known again.
    void refreshTabs() {
        // The flag is true when the selected tab is no longer in the list.
        if (!isReconnecting()) updateTabList(!contains(getTabInfos(), getSelectedTabKey(), &TabInfo::key));
    }
    void followState(const Event::OperateActivityStateUpdate& changed) {
        // Tabs of server activities use the decimal id as their key, so activity 12 matches "12".
        // A change to the page in view refreshes that page; the tab list still follows, because
        // the same event also leads to OperateActivityListChange.
        bool isCurrentPage = getSelectedTabKey() == std::to_string(changed.activityId);
        if (isCurrentPage && !isReconnecting()) refreshView();
        else refreshTabs();
    }
    static bool isReconnecting() { return master().login().isReconnecting(); }
};

void refreshFunction(const Event::OperateActivityListChange&) {
    // This must be the same condition as the one given to openWhile below, or the announced state
    // and the checked one would differ.
    FuncOpen::notifyFuncStateChange(OPERATE_ACTIVITY, !activityHall().activities().empty());
}

}

static const Feature operateActivityHall("operateActivityHall", [](Client& client) {
    client.uiManager.add<OperateActivityHallUI>(Screen::OperateActivityHallUI, {.layout = FrameOfOpenActivity::layout},
                                                "");
    hud().addButton(FUNCBTNDEFINE::OPERATEACTIVITY, {.open = OperateActivity::openOperateActivityHall});
    badges().add(ActivityHall::badge, [] { return activityHall().hasAward(); });
    client.hear(refreshFunction);
    funcConditions().openWhile(OPERATE_ACTIVITY, [] { return !activityHall().activities().empty(); });
    // The result tells the caller whether the hall opened.
    gainWays().add(71, [](int) { return OperateActivity::openOperateActivityHall(); });
});
