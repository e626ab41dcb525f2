/*
 * Keeps the last state that the server sent for each activity and the moment that goes with it,
 * and answers questions about them. Openings is the list behind the notices: an entry exists while
 * its activity is open, and the order of the list is the order of showing. The rest chooses from
 * these data and the tables: the activity to advertise on the main screen, the next start in the
 * timetable, and the cards of the war page. States and moments are kept apart, so one can change
 * without the other.
 */
#include "modules/playHall/PlayHallInfo.h"

#include "config/FunctionOpenRow.h"
#include "core/Config.h"
#include "core/utils/Time.h"
#include "core/utils/TimeWindows.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/settings/Settings.h"

#include <ranges>

void PlayHallInfo::initServerData(const std::vector<ActivityStateRecord>& records) {
    for (const ActivityStateRecord& record : records) {
        states_[record.id] = record;
        // The record's time is a number of seconds left. For a finished activity it isn't used,
        // and the earlier moment stays.
        if (record.state != ACTIVITY_STATE_FINISH) setTime(record.id, record.time);
    }
}

// ---- one activity

const ActivityStateRecord* PlayHallInfo::getActivityData(int activity) const { return findIn(states_, activity); }

std::optional<ActivityState> PlayHallInfo::checkActicitState(int activity) const {
    const ActivityStateRecord* record = getActivityData(activity);
    // Empty if the server has sent nothing about the activity. An empty state equals no state, so
    // hasBegun() and checkActicityOpen() are then false.
    return record ? std::optional(record->state) : std::nullopt;
}

bool PlayHallInfo::hasBegun(int activity) const { return checkActicitState(activity) == ACTIVITY_STATE_OPEN; }

bool PlayHallInfo::checkActicityOpen(int activity) const {
    return hasBegun(activity) || checkActicitState(activity) == ACTIVITY_STATE_READY;
}

std::optional<ServerTime> PlayHallInfo::getTime(int activity) const {
    auto* found = findIn(time_, activity);
    return found ? std::optional(*found) : std::nullopt;
}

void PlayHallInfo::setTime(int activity, std::int64_t secondsLeft) {
    // Kept as a moment of the server's clock, so that a countdown can be computed at any time: 600
    // seconds left at moment T is kept as T + 600.
    time_[activity] = gameClock().getServerTime() + secondsLeft;
}

bool PlayHallInfo::checkActicityFuncOpen(int activity) {
    // False for activities without a function, such as the arena, so these are never advertised.
    std::optional<SYSFUNCDEFINE> function = PlayHallDefine::cnfOf(activity).function;
    return function && FuncOpen::checkSysFuncOpen(*function);
}

std::string PlayHallInfo::getActivityName(int activity) {
    auto* found = findIn(conf::time_table().rows(), activity, &TimeTableRow::funcId);
    return found ? found->name_a : "";
}

// ---- openings

std::size_t Openings::placeOf(int activity) const {
    // Gives the size of the list if the activity isn't in it. Callers must compare before they use
    // the place.
    return std::size_t(std::ranges::find(list_, activity, &Opening::activity) - list_.begin());
}

Openings::Opening& Openings::at(int activity) {
    std::size_t place = placeOf(activity);
    // Adds a missing entry at the end. The reference is good only until the list changes.
    return place < list_.size() ? list_[place] : list_.emplace_back(Opening{activity});
}

bool Openings::isSeen(int activity) const {
    std::size_t place = placeOf(activity);
    return place < list_.size() && list_[place].notice == Notice::seen;
}

bool Openings::note(const ActivityStateRecord& record) {
    if (record.state != ACTIVITY_STATE_OPEN) {
        // Forgets a seen or waiting notice, too, so that the next opening of the same activity
        // starts afresh.
        std::erase_if(list_, [&](const Opening& one) { return one.activity == record.id; });
        return false;
    }
    // After a reconnect, the server sends all open activities again.
    bool isToldAgain = master().login().isReconnecting() && placeOf(record.id) < list_.size();
    // at() adds a missing entry, so isToldAgain has to be worked out before it. In a reconnect, an
    // opening that is already listed is news only if its notice still waits; one that began during
    // the break isn't listed yet and is news.
    return at(record.id).notice == Notice::waits || !isToldAgain;
}

// An activity with two times of day has two rows, with the same picture.
static int pictureOf(int activity) {
    const ActivityRow* row = conf::activity_all().find(activity);
    // Without a row, the id stands for the picture, so that the activity normally matches only
    // itself.
    return row ? row->bg_res_id : activity;
}

void Openings::markNoticeSeen(int activity) {
    // Closes the notices of all listed slots with the same picture, so visiting one slot settles
    // the other. Nothing is added for an activity that isn't listed. Listeners of the event
    // mustn't add or remove openings, because the loop is still running over the list.
    for (Opening& one : list_) {
        if (pictureOf(one.activity) != pictureOf(activity)) continue;
        one.notice = Notice::seen;
        eventBus().dispatch(Event::ActivityNoticeRefresh{one.activity, ACTIVITY_STATE_FINISH});
    }
}

void Openings::addActivityOpenData(int activity) {
    // A notice that already waits keeps its place. Any other moves to the end, as the newest.
    if (at(activity).notice == Notice::waits) return;
    std::erase_if(list_, [&](const Opening& one) { return one.activity == activity; });
    list_.push_back({activity, Notice::waits});
}

std::vector<int> Openings::getActivityOpenData() const {
    std::vector<int> waiting;
    // Newest first. Whoever wants to show them in order of arrival must reverse the result.
    for (const Opening& one : std::views::reverse(list_)) {
        if (one.notice == Notice::waits) waiting.push_back(one.activity);
    }
    return waiting;
}

void PlayHallInfo::recordActivityOpenShow(int activity) {
    // Only the quiz is limited to one notice a day, so only its time is saved.
    if (activity != ACTIVITY_ID::EXAM) return;
    kept<SettingsInfo>().setNumber(SETTINGS_EXAM_NOTICE, gameClock().getServerTime().seconds);
}

// ---- the one to advertise

std::optional<int> PlayHallInfo::getFirstActivityCanShow() const {
    // The smaller pair wins: first the earlier moment, then, at the same moment, an activity that
    // has begun (false) before one that is only about to (true). at() finds each candidate,
    // because they all come from time_.
    auto rank = [this](int activity) { return std::pair(time_.at(activity), !hasBegun(activity)); };
    std::optional<int> first;
    for (auto [activity, time] : time_) {
        if (!checkActicityOpen(activity) || !checkActicityFuncOpen(activity) || !activities().isAdded(activity))
            continue;
        if (!first || rank(activity) < rank(*first)) first = activity;
    }
    return first;
}

namespace {

// The rows of an activity with several times of day. They share a place on the main screen.
struct Advert {
    enum Rule {
        plain,
        displayed,  // only if its function isn't hidden or grey
        boss,       // like `displayed`, but only until its time is over
        maze,       // if isMazeDue(), whatever state the server has sent
    };
    std::vector<int> ids;  // shows the first one that is open or about to open
    // The id in the name of the picture, "playhallicon_" and the number. All slots share it, and
    // the cross-server bosses use that of the world boss.
    int icon;
    Rule rule = plain;
    float scale = 1;
};

}

// The activities that may be advertised, by priority.
static std::vector<Advert> adverts() {
    namespace Id = ACTIVITY_ID;
    constexpr float half = 0.5f;
    // The order inside the braces matters as well: with both slots open, the first id named is
    // shown.
    std::vector<Advert> all = {{{Id::CONVOY2, Id::CONVOY1}, Id::CONVOY1, Advert::displayed},
                               {{Id::MAZE1, Id::MAZE2}, Id::MAZE1, Advert::maze}};
    // Each battlefield gets a place of its own, in the order of BATTLE_SPACE_ID, before the
    // adverts below.
    for (int battlefield : PlayHallDefine::BATTLE_SPACE_ID)
        all.push_back({{battlefield}, battlefield, Advert::displayed});
    all.insert(all.end(), {
                              {{Id::GUILD_BOSS}, Id::GUILD_BOSS, Advert::plain, half},
                              {{Id::HEAVENBOX2, Id::HEAVENBOX}, Id::HEAVENBOX, Advert::plain, half},
                              {{Id::WORLD_BOSS1, Id::WORLD_BOSS2, Id::WORLD_BOSS3}, Id::WORLD_BOSS1, Advert::boss},
                              {{Id::MULTIPLE_EXP_ONHOOK}, Id::MULTIPLE_EXP_ONHOOK, Advert::plain, half},
                              {{Id::CATCH_MICE2, Id::CATCH_MICE1}, Id::CATCH_MICE1, Advert::plain, half},
                              {{Id::TREASURE}, Id::TREASURE, Advert::plain, half},
                              {{Id::CROSS_SERVER_BOSS_1, Id::CROSS_SERVER_BOSS_2, Id::CROSS_SERVER_BOSS_3},
                               Id::WORLD_BOSS1,
                               Advert::boss},
                              {{Id::UNION_BATTLE}, Id::UNION_BATTLE, Advert::plain, half},
                          });
    return all;
}

// Only a rough check: the maze's own feature decides whether the maze is running.
static bool isMazeDue(const PlayHallInfo& info) {
    if (config().IsBanshu) return false;
    return PlayHall::checkActivityOpenDays(ACTIVITY_ID::MAZE1) || PlayHall::checkActivityOpenDays(ACTIVITY_ID::MAZE2) ||
           info.checkActicitState(ACTIVITY_ID::MAZE1) == ACTIVITY_STATE_READY;
}

static std::optional<int> dueActivity(const PlayHallInfo& info, const Advert& advert) {
    auto* running = findIf(advert.ids, [&](int activity) { return info.checkActicityOpen(activity); });
    if (advert.rule == Advert::maze) {
        if (!isMazeDue(info)) return {};
        // The maze may be due without any state from the server. Then the first slot stands for
        // it.
        return running ? *running : advert.ids[0];
    }
    if (!running) return {};
    // Looks at the slot that was found. If its function is grey or hidden, the other slots aren't
    // tried.
    if (advert.rule != Advert::plain && PlayHall::getDisplay(*running) != SHIELDING_STATE_0) return {};
    // A boss whose time isn't known is left out, too: a moment compared with an empty optional
    // counts as the greater one.
    if (advert.rule == Advert::boss && gameClock().getServerTime() >= info.getTime(*running)) return {};
    return *running;
}

std::optional<RunningActivityRecord> PlayHallInfo::getRunningActivity(bool preferFirst) const {
    // With preferFirst, only places that contain this activity are considered. If none of them
    // passes the checks, the result is empty and no other activity takes over. If there is no such
    // activity, the usual priority applies.
    std::optional<int> first = preferFirst ? getFirstActivityCanShow() : std::nullopt;
    for (const Advert& advert : adverts()) {
        if (first && !contains(advert.ids, *first)) continue;
        std::optional<int> due = dueActivity(*this, advert);
        // A place that fails here is skipped, and the next one by priority gets its turn.
        if (!due || !checkActicityFuncOpen(*due) || !activities().mayAdvertise(*due)) continue;
        // The id and the name are those of the slot that is due, the picture is the one shared by
        // its place.
        return {{*due, "playhallicon_" + std::to_string(advert.icon), getActivityName(*due), advert.scale}};
    }
    return {};
}

// ---- the timetable

ServerTime PlayHallInfo::covertStarttime(std::string_view time, int daysFromNow) {
    // Only the start of the first window counts: "18:00-22:00" gives 64800 seconds after midnight
    // on the chosen day. A text without windows gives midnight.
    TimeWindows windows = parseWindows(time);
    return Time::onDay(gameClock().getServerTime(), windows.empty() ? 0 : windows.front().from * 60, daysFromNow);
}

ServerTime PlayHallInfo::startOfToday(int activity) {
    const TimeTableRow* row = findIn(conf::time_table().rows(), activity, &TimeTableRow::funcId);
    // An activity that isn't in the timetable gets the default moment.
    return row ? covertStarttime(row->time) : ServerTime{};
}

int PlayHallInfo::weekdayOf(ServerTime moment) {
    // The clock counts Sunday as 0, but here the week ends with Sunday as 7. Monday to Saturday
    // stay 1 to 6.
    int fromSunday = gameClock().dateTime(moment.seconds).weekday;
    return fromSunday == 0 ? 7 : fromSunday;
}

static const TimeTableRow* nextToStart(int daysFromNow) {
    // For a later day, the server's age and the weekday are judged at that day's midnight, so an
    // activity that unlocks tomorrow can be found today.
    ServerTime now = gameClock().getServerTime(), then = daysFromNow > 0 ? Time::onDay(now, 0, daysFromNow) : now;
    auto startOf = [daysFromNow](const TimeTableRow& row) {
        return PlayHallInfo::covertStarttime(row.time, daysFromNow);
    };
    const TimeTableRow* next = nullptr;
    for (const TimeTableRow& row : conf::time_table().rows()) {
        const ActivityRow* activity = conf::activity_all().find(row.funcId);
        // A timetable row without an activity row has no limit of days or weekdays.
        if (activity && !activity->hasBegunBy(master().getOpenDays(then))) continue;
        if (activity && !activity->takesPlaceOn(PlayHallInfo::weekdayOf(then))) continue;
        if (!activities().isAdded(row.funcId) || !PlayHallInfo::checkActicityFuncOpen(row.funcId)) continue;
        // Skips what has already started, even if it is still running. Of several rows with the
        // same start, the first in the table stays.
        if (startOf(row) <= now) continue;
        if (!next || startOf(row) < startOf(*next)) next = &row;
    }
    return next;
}

const TimeTableRow* PlayHallInfo::getNearestUnOpenActivity() {
    const TimeTableRow* today = nextToStart(0);
    // Looks no further than tomorrow. The result is null if nothing starts by then.
    return today ? today : nextToStart(1);
}

std::vector<WarPlay> PlayHallInfo::getWarDate() {
    std::vector<WarPlay> cards;
    for (const ActivityRow& row : conf::activity_all().rows()) {
        OpenDisplay display = PlayHall::getDisplay(row.id);
        // A hidden battlefield gets no card, while one in SHIELDING_STATE_1 gets a locked card.
        if (row.show_type != TYPE_WAR || display == SHIELDING_STATE_2) continue;
        bool locked = PlayHall::checkActivityIsClosedEntry(row.id) || display == SHIELDING_STATE_1 ||
                      !PlayHall::checkActivityOpenDays(row.id);
        // The card points to the row in the table and doesn't copy it, so it mustn't outlive the
        // table.
        cards.push_back({&row, locked, PlayHall::checkActivityReadying(row.id)});
    }
    // Cards that aren't grey come first, and each group follows sort_id. Equal cards keep the
    // table's order.
    std::ranges::stable_sort(cards, {}, [](const WarPlay& card) { return std::pair(card.isgray, card.row->sort_id); });
    return cards;
}
