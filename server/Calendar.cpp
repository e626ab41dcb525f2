#include "server/Calendar.h"

#include "core/utils/Time.h"
#include "platform/base/Change.h"
#include "protocol/SystemProtocol.h"
#include "server/Newcomers.h"

namespace server {

constexpr int daysOfOpening = 7;
constexpr int longestAbsence = 365;  // days; after a longer one, the clock may as well be wrong

struct Opening {
    std::int64_t time = 0;
    std::int64_t mergeTime = 0;  // 0: never merged
    int daysBefore = 0;          // days from the first opening to a second one; 0: there was only one
    void begin(Game& game) { time = game.now(); }
    RECORD(time, mergeTime, daysBefore)
};

// How the world's time has passed. The computer's clock may be wrong by years, in either direction.
struct DaysRun {
    std::int64_t first = 0, latest = 0;  // the world's first and its latest day (Time::dayNumber)
    std::int64_t time = 0;               // the latest time that the world has seen
    // The days by which the world has been ahead of the clock, in ascending order. The last number holds now, the first
    // one while the clock is right.
    std::vector<int> daysAhead{0};
    RECORD(first, latest, time, daysAhead)
};

static DaysRun& daysRun(Game& game) {
    DaysRun& run = game.world<DaysRun>();
    if (run.first != 0) return run;
    const Opening& opening = game.world<Opening>();
    std::int64_t today = Time::dayNumber({game.now()}), opened = Time::dayNumber({opening.time});
    run.first = opened - opening.daysBefore;
    if (run.latest == 0) run.latest = today;
    run.latest = std::max(run.latest, opened);  // the last start may have been --fast, in May 2024
    int away = int(today - run.latest);         // other than 0 only if an older version has saved this world
    run.time = game.now() - away * secondsOfDay;
    // In older versions, --fast always began in May 2024. Such a world continues there.
    constexpr std::int64_t newYear2025 = 20089;  // as Time::dayNumber
    if (run.latest < newYear2025 && away > longestAbsence) run.daysAhead = {-away};
    return run;
}

std::int64_t Game::dayStart(int daysAhead) const { return Time::onDay({now()}, 0, daysAhead).seconds; }
std::int64_t Game::secondOfDay() const { return Time::secondOfDay({now()}); }

// The world's time may go back by some hours, but never by a day. If the clock shows an earlier date, the world stays
// ahead of it by whole days: by as many as before if it can, or else so that it continues at about its latest time.
void Game::followClock() {
    DaysRun& run = daysRun(*this);
    std::int64_t clock = clock_() + skipped_;
    auto fits = [&](int days) {
        std::int64_t passed = clock + days * secondsOfDay - run.time;
        // A long jump is an absence only if the clock is right. Otherwise it now shows another wrong date than before.
        return passed > -secondsOfDay && (days == run.daysAhead.front() || passed < longestAbsence * secondsOfDay);
    };
    auto* known = findIf(run.daysAhead, fits);
    int days = 0;
    if (known) {
        days = *known;
    } else {
        days = int((run.time - clock + secondsOfDay / 2) / secondsOfDay);
        if (Time::dayNumber({clock + days * secondsOfDay}) > run.latest) --days;  // no new day begins
    }
    if (run.daysAhead.back() != days) {
        std::erase_if(run.daysAhead, [days](int other) { return other >= days; });
        run.daysAhead.push_back(days);
    }
    bool isChanged = changeTo(ahead_, days * secondsOfDay);

    // A server that ran on one day only, a week ago or more, opens anew.
    std::int64_t day = Time::dayNumber({now()});
    if (run.latest == run.first && day >= run.latest + daysOfOpening) {
        world<Opening>().daysBefore = int(day - run.first);
        world<Opening>().time = now();
    }
    noteTime();
    if (!isChanged) return;
    for (Player* player : online()) player->send(dateOf(*this));
}

void Game::noteTime() {
    DaysRun& run = daysRun(*this);
    run.time = std::max(run.time, now());
    run.latest = latestDay(*this);
}

int dayNumberSince(const Game& game, std::int64_t time) {
    return int(Time::dayNumber({game.now()}) - Time::dayNumber({time})) + 1;
}

bool isFirstSecond(std::int64_t day) {
    constexpr std::int64_t largestNumber = 1'000'000;
    return day > largestNumber;
}

int daysSince(Game& game, std::int64_t day) {
    if (!isFirstSecond(day)) return int(game.today() - day);
    int days = dayNumberSince(game, day + secondsOfDay / 2) - 1;  // noon is on the same date in most other zones
    return std::max(0, days);  // in a zone further west, it may still be the evening before
}

// The clock may have gone back since the opening or the merging. Their day still counts as the first one.
std::int64_t Game::openTime() { return std::min(world<Opening>().time, now()); }
static std::int64_t mergeTime(Game& game) { return std::min(game.world<Opening>().mergeTime, game.now()); }

int Game::openDay() { return dayNumberSince(*this, openTime()); }
int Game::today() { return int(latestDay(*this) - daysRun(*this).first) + 1; }
int daysBeforeOpening(Game& game) { return game.world<Opening>().daysBefore; }

std::int64_t latestDay(Game& game) { return std::max(daysRun(game).latest, Time::dayNumber({game.now()})); }

SC_SYS_DATE dateOf(Game& game) { return {game.now(), game.openTime(), mergeTime(game)}; }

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

int mergeDay(Game& game) { return mergeTime(game) ? dayNumberSince(game, mergeTime(game)) : 0; }

int activityDay(Game& game) { return mergeDay(game) ? mergeDay(game) : game.openDay(); }

}
