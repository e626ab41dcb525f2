/*
 * Works out each activity's state from the game clock and the timetable, and acts when it changes.
 * hoursOf finds an opening, stateOf turns it into finished, ready or open with the seconds left,
 * and stateAsTold puts early endings on top for clients. On each clock call, followTimetable sends
 * the states that differ from the last pass and starts missing plays, while tellActivities sends
 * the full list to one player. The commands change openedByCommand and the clock, then run the
 * same pass at once. Early endings are kept with the world; the other states are unsaved.
 */
#include "server/Activities.h"

#include "config/ActivityRow.h"
#include "core/utils/Common.h"
#include "core/utils/Time.h"
#include "protocol/PlayHallProtocol.h"
#include "server/Play.h"

namespace server {

constexpr std::int64_t announcedBefore = 600;
constexpr int daysLookedAhead = 31;

struct Hours {
    std::int64_t start = 0, end = 0;
};

struct ActivityStates {
    std::set<int> openedByCommand;
    int lastOpened = 0;
    // The state that the last pass noted for each activity, shared by all players. Somebody who
    // enters later gets the full list from tellActivities instead.
    std::map<int, ActivityState> sent;
};

// For each activity that ended early: its end by the timetable
struct EndedActivities {
    std::map<int, std::int64_t> hoursEnd;
    RECORD(hoursEnd)
};

static int weekdayOf(std::int64_t time) {
    int fromSunday = gameClock().dateTime(time).weekday;
    return fromSunday == 0 ? 7 : fromSunday;
}

static const TimeTableRow* timesOf(int activity) {
    return findIn(conf::time_table().rows(), activity, &TimeTableRow::funcId);
}

// The first opening on that day that isn't over yet; all day for an activity without a row in the timetable
static std::optional<Hours> hoursOf(Game& game, const ActivityRow& row, int daysAhead = 0) {
    std::int64_t midnight = game.dayStart(daysAhead), end = game.dayStart(daysAhead + 1);
    // The opening day is moved ahead together with the date, so a search through later days also
    // finds activities that haven't begun yet today.
    if (!row.hasBegunBy(game.openDay() + daysAhead) || !row.takesPlaceOn(weekdayOf(midnight))) return {};
    const TimeTableRow* times = timesOf(row.id);
    if (!times) return Hours{midnight, end};
    for (const std::string& text : Common::split(times->time, ",")) {
        TimeOfDay from, to;
        // "19:30-20:00" gives 19, 30, 20 and 0. A piece without all four numbers is skipped, and
        // the next one is tried.
        if (std::sscanf(text.c_str(), "%d:%d-%d:%d", &from.hour, &from.minute, &to.hour, &to.minute) != 4) continue;
        auto at = [&](TimeOfDay time) { return Time::onDay({midnight}, time.seconds()).seconds; };
        Hours hours{at(from), at(to)};
        // 23:59 means the end of the day, less its last second: a battle that ends then still counts for this day.
        if (hours.end == end - 60) hours.end += 59;
        // An opening is over in the very second of its end, so an open activity has at least one
        // second left. With "12:00-12:30,19:30-20:00", the second opening is returned from
        // 12:30:00 on.
        if (hours.end > game.now()) return hours;
    }
    return {};
}

static ActivityStateRecord stateOf(Game& game, const ActivityRow& row) {
    bool takesPlace = game.lively || game.unsaved<ActivityStates>().openedByCommand.contains(row.id);
    std::optional<Hours> hours = takesPlace ? hoursOf(game, row) : std::nullopt;
    if (takesPlace && !hours) hours = hoursOf(game, row, 1);  // one that begins at midnight is announced before it
    std::int64_t now = game.now();
    // For an opening at 20:00, this still holds at 19:49:59; at 19:50:00 the activity becomes
    // ready with 600 seconds to go. Tomorrow's hours from the step above usually end here as well.
    if (!hours || now < hours->start - announcedBefore) return {row.id, ACTIVITY_STATE_FINISH, 0};
    if (now < hours->start) return {row.id, ACTIVITY_STATE_READY, int(hours->start - now)};
    return {row.id, ACTIVITY_STATE_OPEN, int(hours->end - now)};
}

std::int64_t activityEnd(Game& game, int activity) {
    const ActivityRow* row = conf::activity_all().find(activity);
    ActivityStateRecord state = row ? stateOf(game, *row) : ActivityStateRecord();
    // Adding the seconds left to the present time gives the same end throughout an opening.
    // Callers can therefore use the result to tell one opening from another. Early endings don't
    // change it.
    return state.state == ACTIVITY_STATE_OPEN ? game.now() + state.time : 0;
}

bool isActivityTime(Game& game, int activity) { return activityEnd(game, activity) != 0; }

void endEarly(Game& game, int activity) {
    // Does nothing while the activity is closed. Clients hear of the early end in the next pass of
    // followTimetable, which sees a changed state.
    if (std::int64_t end = activityEnd(game, activity)) game.world<EndedActivities>().hoursEnd[activity] = end;
}

bool hasEndedEarly(Game& game, int activity) {
    auto* found = findIn(game.world<EndedActivities>().hoursEnd, activity);
    // An entry needs no removal. If 21:00 is stored, it matches until 21:00; then activityEnd
    // returns 0, and later openings have a different end.
    return found && *found == activityEnd(game, activity);
}

static ActivityStateRecord stateAsTold(Game& game, const ActivityRow& row) {
    if (hasEndedEarly(game, row.id)) return {row.id, ACTIVITY_STATE_FINISH, 0};
    return stateOf(game, row);
}

// If a play ends before its activity, a new one starts.
static void startPlays(Game& game) {
    for (auto [activity, make] : game.hooks.scheduled) {
        std::int64_t end = activityEnd(game, activity);
        if (end == 0) continue;
        // The play is made before the check because its actual type is needed for the comparison:
        // plays of different types can run for the same activity. If one of this type is already
        // running, the new object is dropped without being started.
        std::shared_ptr<Play> play = make(game);
        auto isTheSame = [&, &fresh = *play](Play* other) {
            return other->activity == activity && typeid(*other) == typeid(fresh);
        };
        if (std::ranges::any_of(game.plays(), isTheSame)) continue;
        play->activity = activity;
        // Both times begin as the activity's end. A Battle later brings endTime forward but leaves
        // closingTime, by which it recognizes the opening.
        play->closingTime = play->endTime = end;
        game.start(std::move(play));
    }
}

static void followTimetable(Game& game) {
    // Without players, neither the noted states nor the plays move on. The first pass with
    // somebody online catches up.
    if (game.online().empty()) return;
    ActivityStates& states = game.unsaved<ActivityStates>();
    SC_ACTIVITY_DATA changed;
    for (const ActivityRow& row : conf::activity_all().rows()) {
        ActivityStateRecord state = stateAsTold(game, row);
        ActivityState& sent = states.sent.try_emplace(row.id, ACTIVITY_STATE_FINISH).first->second;
        // The exchange comes first so that the new state is noted even for activities without a
        // row in the timetable, which clients aren't told about. A change in the seconds alone
        // sends nothing.
        if (std::exchange(sent, state.state) != state.state && timesOf(row.id)) changed.list.push_back(state);
    }
    startPlays(game);
    for (Player* player : game.online()) {
        if (!changed.list.empty()) player->send(changed);
    }
}

static void tellActivities(Player& player) {
    SC_ACTIVITY_DATA all;
    for (const ActivityRow& row : conf::activity_all().rows()) {
        if (timesOf(row.id)) all.list.push_back(stateAsTold(player.game, row));
    }
    player.send(all);
}

static void openActivity(Player& player, const CommandArgs& words) {
    Game& game = player.game;
    ActivityStates& states = game.unsaved<ActivityStates>();
    const ActivityRow& row = conf::activity_all().at(words.whole());
    std::optional<Hours> hours;
    for (int ahead = 0; !hours && ahead < daysLookedAhead; ++ahead) {
        hours = hoursOf(game, row, ahead);
        // At 20:52, an opening that ends at 21:00 has only 480 seconds left, so the search goes on
        // with the next day.
        if (hours && hours->end < game.now() + announcedBefore) hours.reset();  // it would close too soon
    }
    require(hours.has_value(), "activity " + std::to_string(row.id) + " never takes place");
    states.lastOpened = row.id;
    states.openedByCommand.insert(row.id);
    // The start of an activity that is already open lies in the past; the lower limit of 0 keeps
    // the clock from being turned back.
    game.skip(std::max<std::int64_t>(0, hours->start - game.now()));
    followTimetable(game);
}

// Turns the clock to the end of the activity that was opened last.
static void closeActivity(Player& player, const CommandArgs&) {
    Game& game = player.game;
    ActivityStates& states = game.unsaved<ActivityStates>();
    // This must come before the erase: while the server isn't lively, activityEnd finds the
    // activity open only as long as it is in openedByCommand.
    if (std::int64_t end = activityEnd(game, states.lastOpened)) game.skip(end - game.now());
    states.openedByCommand.erase(states.lastOpened);
    followTimetable(game);
}

static const Feature activities("activities", [](Game& game) {
    game.onEnter(tellActivities);
    game.onNewDay(tellActivities);
    game.onClock(1, followTimetable);
    game.addCommand("activity", openActivity);
    game.addCommand("activity end", closeActivity);
});

}
