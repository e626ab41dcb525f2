/*
 * Describes the hall's three tabs to the tab frame and passes game events on to the marks on those
 * tabs. The frame gets the tests for red dots and double signs as functions, so they can be run
 * again whenever a mark has to change.
 */
#include "modules/dailyplay/ui/PlayHallUI.h"

#include "core/ui/Badges.h"
#include "core/utils/Lang.h"
#include "modules/dailyplay/DailyPlay.h"
#include "modules/dailyplay/ui/ActivityTimeListUI.h"
#include "modules/dailyplay/ui/DailyPlayUI.h"
#include "modules/dailyplay/ui/WarPlayUI.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHall.h"
#include "modules/task/Task.h"

static constexpr int textHall = 100600, textDaily = 100413, textBattlefields = 100414, textTimetable = 100415;

std::string PlayHallUI::getUITitle() { return lang(textHall); }

std::vector<TabCnf> PlayHallUI::getTabList() {
    // The page names are also keys for opening the hall at a certain tab: ActivityHallUI passes
    // "daily" to come back to the first one.
    return {{.pageName = "daily",
             .tabName = lang(textDaily),
             .page = pageKind<DailyPlayUI>("dailyplay/DailyPalyUISkin"),
             .showRedDot = DailyPlay::checkAllRedFlag,
             .showDoubleSign = DailyPlay::checkDailyDouble},
            {.pageName = "warPlay",
             .tabName = lang(textBattlefields),
             .page = pageKind<WarPlayUI>("dailyplay/WarPlaySkin"),
             .showRedDot = badges().test({"siegeAward", "crossServerArena"}),
             .showDoubleSign = DailyPlay::checkBattleSpaceDouble},
            {.pageName = "timetable",
             .tabName = lang(textTimetable),
             .page = pageKind<ActivityTimeListUI>("playhall/ActivityTimeListUISkin")}};
}

void PlayHallUI::addEvents() {
    // A task update is turned into the frame's own event for red dots. The double signs are
    // redrawn directly.
    listen<Event::TaskUpdate>([](auto&) { eventBus().dispatch(Event::UpdateFrameSmallRedDot{}); });
    listen<Event::ActivityDataRefresh, Event::OperateActivityDoubleUpdate>(&FrameSmallTabUI::showDoubleSign);
}
