/*
 * Decides whether an activity may be shown or joined, and leads the player to it. whyNotUnlocked()
 * is the base: whyNot(), checkActivityOpenShow() and jumpToFunc() build on it and add level, hours
 * or escort checks. The action itself comes from the feature that registered it in activities(),
 * while states come from playHallInfo() and limits from the tables. Functions that return a
 * Refusal give the message to show, and an empty one means yes.
 */
#include "modules/playHall/PlayHall.h"

#include "config/FunctionOpenRow.h"
#include "core/Platform.h"
#include "core/frames/TabFrame.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/TimeWindows.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHallInfo.h"
#include "platform/engine/Store.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textGuarding = 44003;
static constexpr int textFromServerDay = 6120;

// ---- what features add

Activities& activities() { return kept<Activities>(); }

// Each id gets its own copy of the actions. Adding an id again replaces what it had.
void Activities::add(std::initializer_list<int> ids, const ActivityActions& actions) {
    for (int activity : ids) actions_[activity] = actions;
}

void Activities::go(int activity) const {
    if (!isAdded(activity)) return refuse(LANG_FUNC_NOT_OPEN);
    // Done before the action, so that the notice is closed when the activity's screen opens. It
    // also covers the other slot of the same activity.
    kept<Openings>().markNoticeSeen(activity);
    actions_.at(activity).go();
}

// A condition that the feature left out counts as agreement, so wantsNotice() and mayAdvertise()
// are false only for activities that weren't added or whose feature objects.
static bool agrees(const Call<bool()>& condition) { return !condition || condition(); }
bool Activities::wantsNotice(int activity) const {
    return isAdded(activity) && agrees(actions_.at(activity).wantsNotice);
}
bool Activities::mayAdvertise(int activity) const {
    return isAdded(activity) && agrees(actions_.at(activity).mayAdvertise);
}

namespace PlayHall {

// ---- may it be shown?

Refusal whyNotUnlocked(int activity) {
    // The first obstacle decides the message: no function, closed or shielded, function still
    // locked, then the server's day. Unknown ids have no function and end at the first check.
    std::optional<SYSFUNCDEFINE> function = PlayHallDefine::cnfOf(activity).function;
    if (!function) return lang(texts::activityNotOpen);
    if (checkActivityIsClosedEntry(activity) || checkActivityIsShield(activity)) return lang(LANG_FUNC_NOT_OPEN);
    if (!FuncOpen::checkSysFuncOpen(*function)) return FuncOpen::getOpenCondition(*function);
    if (checkActivityOpenDays(activity)) return {};
    // This point is reached only if the activity has a row, because checkActivityOpenDays() is
    // true without one. With open_day 5 on day 3, the message names day 5; zero or less gives the
    // general text.
    int firstDay = conf::activity_all().at(activity).open_day;
    return firstDay > 0 ? lang(textFromServerDay, firstDay) : lang(LANG_FUNC_NOT_OPEN);
}

Refusal whyNot(int activity) {
    if (Refusal refusal = whyNotUnlocked(activity)) return refusal;
    // Needs a row in activity_all, which whyNotUnlocked() doesn't guarantee.
    int level = conf::activity_all().at(activity).join_level;
    if (master().attributes().level < level) return lang(texts::opensAtLevel, level);
    // Only the open state counts here. An activity that is about to open is refused, although
    // checkActivityOpen() accepts it.
    if (!playHallInfo().hasBegun(activity)) return lang(texts::activityNotOpen);
    return {};
}

bool checkActivityOpen(int activity) {
    return checkActivityOpenShow(activity) && playHallInfo().checkActicityOpen(activity);
}

OpenDisplay getDisplay(int activity) {
    std::optional<SYSFUNCDEFINE> function = PlayHallDefine::cnfOf(activity).function;
    const FunctionOpenRow* row = function ? conf::function_open().find(*function) : nullptr;
    // Without a function or a row, the activity counts as displayed normally.
    return row ? row->open_display : SHIELDING_STATE_0;
}

bool checkActivityIsShield(int activity) {
    OpenDisplay display = getDisplay(activity);
    return display == SHIELDING_STATE_1 || display == SHIELDING_STATE_2;
}

bool checkActivityOpenDays(int activity) {
    const ActivityRow* row = conf::activity_all().find(activity);
    // An activity without a row has no limit of days.
    return !row || row->open_day == SHIELDING_OPEN || row->hasBegunBy(master().getOpenDays());
}

bool checkActivityIsClosedEntry(int activity) { return master().isClosedEntry(PlayHallDefine::cnfOf(activity).entry); }

// The minute in which the activity opens still counts as "about to open".
bool checkActivityReadying(int activity) {
    const ActivityRow* row = conf::activity_all().find(activity);
    if (!row || !row->ready_time) return false;
    // Only the first window of the day matters. With ready_time 9:50 and a start at 10:00, the
    // result is true from minute 590 to minute 600.
    TimeWindows hours = parseWindows(row->open_week);
    std::int64_t minute = Time::secondOfDay(gameClock().getServerTime()) / 60;
    return !hours.empty() && minute >= row->ready_time->hour * 60 + row->ready_time->minute && minute <= hours[0].from;
}

std::string remainingTimeText(double seconds) {
    constexpr double hour = 3600;
    // For 14398 seconds, the rest within the hour is 3598, or 59:58, and the whole hours are 3,
    // which gives 3:59:58.
    std::string withinHour = Time::getMSByTime(std::fmod(seconds, hour));
    return seconds < hour ? withinHour : std::to_string(int(seconds / hour)) + ":" + withinHour;
}

// ---- going there

void jumpToFunc(int activity) {
    // Asked first, so that an escort is named as the reason even if the activity is locked, too.
    if (EscortState::inConvoying() || EscortState::inGuarding()) return refuse(texts::notWhileEscorting);
    if (Refusal refusal = whyNotUnlocked(activity)) return refuse(*refusal);
    activities().go(activity);
}

static void showPage(const char* pageName) {
    bool isInFront = uiManager().isUIOnTopByName(Screen::PlayHallUI.name);
    // If the hall is already in front, only its page changes. The cast gives null for a front
    // screen of another type, and then the hall is opened anew.
    auto* hall = isInFront ? dynamic_cast<FrameSmallTabUI*>(uiManager().getFrontUI()) : nullptr;
    if (hall) hall->choosePage(hall->tabIndex(pageName));
    else uiManager().openUI(Screen::PlayHallUI, pageName);
}

static void leadIntoEscort() {
    // activities().go() doesn't look at escorts, and this path doesn't pass through jumpToFunc(),
    // so both cases are checked here, each with its own message.
    if (EscortState::inConvoying()) return refuse(lang(texts::notWhileEscorting), Color::RED);
    if (EscortState::inGuarding()) return refuse(textGuarding);
    showPage("daily");
    activities().go(ACTIVITY_ID::CONVOY1);
}

void OpenPlayHall(SYSFUNCDEFINE function) {
    if (!Gate().func(function).checkOrSay()) return;
    switch (function) {
    case PLAY_HALL: return showPage("daily");
    // The page comes first, so that whatever the activity opens comes after it.
    case EXAM: showPage("daily"); return activities().go(ACTIVITY_ID::EXAM);
    case CONVOY: return leadIntoEscort();
    case CAMP:
    case GUILD_WAR: return showPage("warPlay");
    case PLAYHALL_BOSS: return activities().go(ACTIVITY_ID::WORLD_BOSS1);  // these two are in the boss hall
    case CROSS_BOSS: return activities().go(ACTIVITY_ID::CROSS_SERVER_BOSS_1);
    default: return;
    }
}

// ---- two slots a day

bool isOneOpen(int first, int second) {
    const PlayHallInfo& hall = playHallInfo();
    return hall.hasBegun(first) || hall.hasBegun(second);
}

std::string hoursOfSlots(int first, int second) {
    const ActivityRow& secondRow = conf::activity_all().at(second);
    TimeWindows windows = parseWindows(conf::activity_all().at(first).open_week);
    TimeWindows later = parseWindows(secondRow.open_week);
    std::int64_t now = Time::secondOfDay(gameClock().getServerTime());
    // Windows count minutes and the clock counts seconds, hence the factor 60. With slots
    // 06:00-10:00 and 18:00-22:00, the second is shown from second 36000 to second 64800, both
    // included.
    bool isBetween =
        !windows.empty() && !later.empty() && windows.front().to * 60 <= now && now <= later.front().from * 60;
    // A second slot whose open_day is SHIELDING_COLSE is not shown even between the slots.
    return windowsText(isBetween && secondRow.open_day != SHIELDING_COLSE ? later : windows);
}

// ---- the battlefields' rules

static std::string descriptionKey(int battlefield) {
    // The key contains the player, so that several characters on one device each see the rules.
    // The unsigned type keeps a minus sign out of it.
    auto player = std::uint64_t(master().attributes().playerId);
    return "player" + std::to_string(player) + "_battlefieldId" + std::to_string(battlefield);
}

static std::int64_t startOfToday() { return Time::getZoreTime(gameClock().getServerTime()).seconds; }

bool getBattleFieldIsEnteredCurDayFromXML(int battlefield) {
    // The start of the day is stored instead of a flag. On the next day the values differ, so
    // nothing has to be reset.
    return store().getInteger(descriptionKey(battlefield)) == startOfToday();
}

void setBattleFieldEnteredCurDayToXML(int battlefield) {
    store().setInteger(descriptionKey(battlefield), startOfToday());
    // Written at once, so that the mark isn't lost if the app is ended abruptly.
    store().flush();
}

void openBattleFieldDescUI(int battlefield, DisplayObject* anchor) {
    uiManager().openUI(Screen::BattleFieldDescUI, battlefield, anchor);
}

}
