#include "server/Calendar.h"

#include "core/utils/Time.h"
#include "protocol/SystemProtocol.h"
#include "server/Newcomers.h"

namespace server {

constexpr int daysOfOpening = 7;

struct Opening {
    std::int64_t time = 0;
    std::int64_t mergeTime = 0;  // 0: never merged
    int daysBefore = 0;          // days from the first opening to the new one; 0: there was only one
    void begin(Game& game) { time = game.now(); }
    RECORD(time, mergeTime, daysBefore)
    void limitWaits(const WaitLimit& limit) {
        limit(time, 0);
        limit(mergeTime, 0);
    }
};

// The last two days on which the server ran (Time::dayNumber); 0: none. A clock behind `before` is ignored at first.
// If its date is after `doubted` at the server's next start, it is right and replaces both days.
struct DaysRun {
    std::int64_t before = 0, latest = 0;
    std::int64_t doubted = 0;  // the day on which the clock was ignored
    RECORD(before, latest, doubted)
};

std::int64_t Game::dayStart(int daysAhead) const { return Time::onDay({now()}, 0, daysAhead).seconds; }
std::int64_t Game::secondOfDay() const { return Time::secondOfDay({now()}); }

// While the clock is wrong, the server's date continues from its latest day.
void Game::followClock() {
    DaysRun& run = world<DaysRun>();
    ServerTime clock{clock_() + skipped_};
    std::int64_t day = Time::dayNumber(clock), heldBefore = held_;
    if (day >= run.before - 1) {  // one day less is fine: the time zone may have changed
        held_ = run.doubted = 0;
    } else if (held_ == 0 && run.doubted != 0 && day > run.doubted) {
        run = {.before = day, .latest = day};
    } else if (held_ == 0) {
        run.doubted = day;
        held_ = Time::onDay(clock, Time::secondOfDay(clock), int(run.latest - day)) - clock;
    }

    day = Time::dayNumber({now()});
    Opening& opening = world<Opening>();
    std::int64_t opened = Time::dayNumber({opening.time});
    if (run.latest == 0) run = {.before = opened < day ? opened : 0, .latest = day};
    if (run.before == 0 && opening.daysBefore == 0 && day >= run.latest + daysOfOpening) {
        // the server ran on one day only, a week ago or more: it opens anew
        opening.daysBefore = today() - 1;
        opening.time = now();
        run.latest = day;
    } else if (day > run.latest) {
        run.before = std::exchange(run.latest, day);
    } else if (day < run.latest) {
        run.latest = day;
        run.before = std::min(run.before, day);
    }
    if (held_ == heldBefore) return;
    for (Player* player : online()) player->send(dateOf(*this));
}

void Game::trustDate() { world<DaysRun>().before = world<DaysRun>().latest; }

std::int64_t Game::confirmedTime() {
    const DaysRun& run = world<DaysRun>();
    return run.before == 0 || run.latest - run.before <= 1 ? now() : dayStart(int(run.before + 1 - run.latest));
}

int dayNumberSince(const Game& game, std::int64_t time) {
    return int(Time::dayNumber({game.now()}) - Time::dayNumber({time})) + 1;
}

int daysSince(const Game& game, std::int64_t dayStart) {
    int days = dayNumberSince(game, dayStart + secondsOfDay / 2) - 1;  // noon is on the same date in most other zones
    return days == -1 ? 0 : days;  // -1: in a zone further west, it may still be the evening before
}

std::int64_t Game::openTime() { return world<Opening>().time; }
int Game::openDay() { return dayNumberSince(*this, openTime()); }
int Game::today() { return world<Opening>().daysBefore + openDay(); }

SC_SYS_DATE dateOf(Game& game) { return {game.now(), game.openTime(), game.world<Opening>().mergeTime}; }

// With the date, because the client's clock may still show the last second of yesterday.
void tellNewDay(Player& player) {
    player.send(dateOf(player.game));
    for (auto* tell : player.game.hooks.newDay) guarded("a new day", [&] { tell(player); });
    player.send(SC_PLAYER_RESET_MSG{});
}

void noteMerge(Game& game) {
    game.world<Opening>().mergeTime = game.now();
    for (Player* player : game.online()) tellNewDay(*player);
}

int mergeDay(Game& game) {
    std::int64_t time = game.world<Opening>().mergeTime;
    return time ? dayNumberSince(game, time) : 0;
}

int activityDay(Game& game) { return mergeDay(game) ? mergeDay(game) : game.openDay(); }

}
