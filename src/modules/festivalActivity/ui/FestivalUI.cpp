/*
 * Builds the window's tabs from the activities that are open now and keeps them in step with
 * events. A refresh request or a new day rebuilds the list around the current page, while the end
 * of an activity matters at once only if its page is open. When no open tab is left, the window
 * closes.
 */
#include "modules/festivalActivity/ui/FestivalUI.h"

#include "core/frames/KeepScrolled.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/NewDay.h"

void FestivalUI::build() {
    FrameSmallTabUI::build();
    FrameNianshou->setZOrder(TOP_ZORDER + 1);
    // The title is read from the layout before getUITitle can replace it, so it can be restored
    // after the season.
    usualTitle_ = find<Label>("top/titleTxt")->getString();
}

std::vector<TabCnf> FestivalUI::getTabList() {
    bool isNewYearSeason = FestivalActivity::isNewYearSeason();
    FrameNianshou->setVisible(isNewYearSeason);
    std::vector<TabCnf> tabs;
    for (const FestivalTab* tab : festivalTabs().openTabs()) {
        // A tab without a new-year name keeps its usual one during the season.
        tabs.push_back({.pageName = tab->key,
                        .tabName = lang(isNewYearSeason && tab->newYearName ? tab->newYearName : tab->name),
                        .page = tab->page,
                        .bg = tab->bg,
                        .showRedDot = [tab] { return festivalTabs().hasAward(*tab); }});
    }
    return tabs;
}

void FestivalUI::addEvents() {
    listen<Event::RefreshFestivalUI>(&FestivalUI::refreshTabs);
    listen(&FestivalUI::onClosed);
    listen<Event::PassDay>(&FestivalUI::onNewDay);
}

void FestivalUI::showOrClose() {
    if (festivalTabs().openTabs().empty()) closeUI();
    else refreshView();
}

// The current page stays open while its activity runs.
void FestivalUI::refreshTabs() {
    // The default must be set before the view is rebuilt, since the rebuilt list opens on it.
    setDefaultPage(currentActivity());
    keepScrolled(*this, [this] { showOrClose(); });
}

void FestivalUI::onNewDay() {
    // Both the title and the tab names depend on the date.
    refreshUITitle();
    refreshTabs();
}

std::string FestivalUI::currentActivity() const { return chosenTab() ? chosenTab()->pageName : ""; }

// If another activity's page is open, it stays.
void FestivalUI::onClosed(const Event::FestivalActivityClosed& closed) {
    if (currentActivity() != closed.key) return;
    say(texts::activityOver);
    showOrClose();
}

// Another activity's tab stays after its end. A tap on it only removes it.
void FestivalUI::setPageVisible(int index, bool visible, const std::any& argument) {
    const FestivalTab& activity = *festivalTabs().find(tab(index).pageName);
    if (!visible || festivalTabs().isOpen(activity)) {
        // Remembered only for pages that really open, so a refused tap can lead back to the last
        // good one.
        if (visible) shownActivity_ = activity.key;
        return FrameSmallTabUI::setPageVisible(index, visible, argument);
    }
    say(texts::activityOver);
    setDefaultPage(shownActivity_);
    showOrClose();
}
