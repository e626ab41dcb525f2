/*
 * Works out which activities the hall's daily page lists, which of them the player may join and
 * what multiplies their awards, then registers the windows, banner and badge that show it.
 * whyNotOpen is the central gate: both the red dot and the award multiple depend on it, so a
 * locked activity gives neither. No answers are kept here; they are computed at the call from the
 * config rows, the player's data and the states that features have added to dailyPlays(). The
 * Feature object at the end does the registration and adds the two states that are built here.
 */
#include "modules/dailyplay/DailyPlay.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/convoy/Convoy.h"
#include "modules/dailyplay/ui/ActivityBanner.h"
#include "modules/dailyplay/ui/GuajiHallUI.h"
#include "modules/dailyplay/ui/PlayHallUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/task/Task.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textFromServerDay = 6120;

// ---- rules

struct DailyCondition {
    // Key for the lookup in whyNotOpen. An activity without a row here skips the entry and
    // function checks and is judged by its config row alone, as MULTIPLE_EXP_ONHOOK is.
    int activity;
    ClosedEntry entry;
    SYSFUNCDEFINE function;
};
static constexpr DailyCondition dailyConditions[] = {
    {ACTIVITY_ID::CONVOY1, ENTRY_PLAY_CONVOY, CONVOY},
    {ACTIVITY_ID::EXAM, ENTRY_NONE, EXAM},
    {ACTIVITY_ID::ARENA, ENTRY_PLAY_ARENA, RANK_1V1},
    {ACTIVITY_ID::TASK, ENTRY_PLAY_TASK_DAILY, DAILY_TASK},
    {ACTIVITY_ID::TREASURE, ENTRY_PLAY_TREASURE, TREASURE},
    {ACTIVITY_ID::MIJIN, ENTRY_PLAY_MIJING, ADVENTURE},
    {ACTIVITY_ID::MAZE1, ENTRY_PLAY_MAZE, MAZE},
    {ACTIVITY_ID::HEAVENBOX, ENTRY_PLAY_HEAVEN_BOX, HEAVEN_BOX},
};

std::vector<const ActivityRow*> DailyPlay::getActivities() {
    using namespace DailyPlayDefine;
    // Holds pointers to the config table's own rows, not copies, so callers see later edits of a
    // row.
    std::vector<const ActivityRow*> rows;
    for (const ActivityRow& row : conf::activity_all().rows()) {
        bool isLeftOut = Common::IsInList(REPEAT_CNF, row.id) || Common::IsInList(NOT_IN_VERSION, row.id);
        if (row.show_type == TYPE_DAILY && !isLeftOut) rows.push_back(&row);
    }
    // Stable, so rows with the same sort_id keep their order from the table and cells don't change
    // places between calls.
    std::ranges::stable_sort(rows, {}, &ActivityRow::sort_id);
    return rows;
}

// The first obstacle found is the one reported, so the order of the checks decides what the player
// reads. With open_day 5 and join_level 50, a level 40 player on day 3 is told about the day, and
// from day 5 on about the level.
std::optional<std::string> DailyPlay::whyNotOpen(int activity) {
    const ActivityRow& row = conf::activity_all().at(activity);
    if (auto* condition = findIn(dailyConditions, activity, &DailyCondition::activity)) {
        if (master().isClosedEntry(condition->entry)) return lang(LANG_FUNC_NOT_OPEN);
        if (!FuncOpen::checkSysFuncOpen(condition->function)) return FuncOpen::getOpenCondition(condition->function);
    }
    // A marker, not a day, so it has to be caught before the next line compares open_day with the
    // server's age and puts it into a text.
    if (row.open_day == SHIELDING_COLSE) return lang(LANG_FUNC_NOT_OPEN);
    if (row.open_day > master().getOpenDays()) return lang(textFromServerDay, row.open_day);
    if (row.join_level > master().attributes().level) return lang(texts::opensAtLevel, row.join_level);
    return {};
}

bool DailyPlay::checkAllRedFlag() {
    constexpr int counted[] = {ACTIVITY_ID::ARENA, ACTIVITY_ID::TREASURE, ACTIVITY_ID::EXAM};
    auto isRed = [](int activity) {
        // An activity without a state gets a default one here instead of failing. The lock is only
        // looked up for those that are red.
        return dailyPlays().stateOf(activity).value_or(DailyPlayState{}).isRed && !whyNotOpen(activity);
    };
    return std::ranges::any_of(counted, isRed);
}

bool DailyPlay::isMultiExpActivityOpen() {
    // Doesn't go through whyNotOpen: the activity must be registered, must have begun and must
    // suit the player's level, but open_day plays no part.
    constexpr int activity = ACTIVITY_ID::MULTIPLE_EXP_ONHOOK;
    return activities().isAdded(activity) && playHallInfo().hasBegun(activity) &&
           conf::activity_all().at(activity).join_level <= master().attributes().level;
}

// ---- the daily quests, and the hours of multiple experience

static DailyPlayState stateOfDailyQuests() {
    Task::DailyCycles cycles = Task::getDailyCycleAll();
    // Without a next finish time, until becomes 0.
    return {.done = cycles.done,
            .total = cycles.all,
            .until = {Task::getNextAutoFinishTime().value_or(0)},
            .isRed = Task::hasGetDailyAward()};
}

static DailyPlayState stateOfMultiExp() { return {.isRunning = DailyPlay::isMultiExpActivityOpen()}; }

static void openGuaji() {
    // The hall makes room first; ClosesTo::hall then brings it back when the player closes the
    // window.
    uiManager().closeUI(Screen::PlayHallUI);
    uiManager().openUI(Screen::GuajiHallWindowUI, ClosesTo::hall);
}

// ---- double awards

static bool isDoubled(AreaDefine area) { return area != AreaDefine::NONE && OperateActivity::bHadDoubleInfo(area); }

// A battlefield without an award area maps to NONE, which isDoubled answers with false before
// asking OperateActivity.
bool DailyPlay::checkActivityDouble(int battlefield) {
    return isDoubled(PlayHallDefine::battleDoubleArea(battlefield));
}

bool DailyPlay::checkBattleSpaceDouble() {
    return std::ranges::any_of(PlayHallDefine::BATTLE_SPACE_ID, checkActivityDouble);
}

int DailyPlay::awardMultipleOf(int activity) {
    // Also keeps locked activities from raising the mark of checkDailyDouble, which looks for a
    // multiple above 1.
    if (whyNotOpen(activity)) return 1;
    // Escorts have a multiple of their own, so they leave before the choice between 1 and 2 below.
    if (activity == ACTIVITY_ID::CONVOY1) return Convoy::getAwardMultiple();
    return isDoubled(DailyPlayDefine::doubleAreaOf(activity)) ? 2 : 1;
}

bool DailyPlay::checkDailyDouble() {
    return std::ranges::any_of(DailyPlayDefine::DAILY_ACTIVITY_ID,
                               [](int activity) { return awardMultipleOf(activity) > 1; });
}

static const Feature dailyplay("dailyplay", [](Client& client) {
    hud().addPiece<ActivityBanner>();
    client.uiManager.add<PlayHallUI>(Screen::PlayHallUI, {.layout = PlayHallUI::layout, .isFullScreen = true}, "daily");
    GuideInterface::addIntroducedWindow(GUIDE_ID::PLAYHALL_GUIDE, Screen::PlayHallUI);
    client.uiManager.add<GuajiHallWindowUI>(Screen::GuajiHallWindowUI,
                                            {.layout = WindowUI::layout, .isFullScreen = true}, ClosesTo::world);
    badges().add<Event::DailyPlayRedUpdate>("dailyplay", DailyPlay::checkAllRedFlag);
    dailyPlays().add(ACTIVITY_ID::TASK,
                     {.state = stateOfDailyQuests, .go = [] { Task::openTaskUI(TaskDefine::DAILY_TASK_ID); }});
    dailyPlays().add(ACTIVITY_ID::MULTIPLE_EXP_ONHOOK, {.state = stateOfMultiExp, .go = openGuaji});
});
