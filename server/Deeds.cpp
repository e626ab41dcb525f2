/*
 * Counts what each player does, by deed and target, for the day, the week and ever, and separately
 * limits attempts per day. did() checks the deed against the packet being answered, counts it and
 * then tells the hooks, so a listener that reads tally() finds the deed included. Every access to
 * the counts goes through talliesOf(), which first moves them on to the current day. Attempts have
 * a record of their own, which changes days in newDay().
 */
#include "server/Deeds.h"

#include "server/Calendar.h"
#include "server/Request.h"

namespace server {

// ---- tallies

struct Counts {
    Tally amounts, times;
    RECORD(amounts, times)
};

// By deed and target. Each read first updates them to the current day.
struct Tallies {
    int day = 0, week = 0;
    std::map<Did, std::map<int, Counts>> counts;
    RECORD(day, week, counts)
};

int weekOf(Game& game) {
    constexpr std::int64_t firstMonday = 4;  // days from 1970-01-01 to the first Monday
    // Days 4 to 10 give week 0, and day 11 gives week 1.
    return int((latestDay(game) - firstMonday) / 7);
}

// Only a gap of exactly one day turns today's count into yesterday's: a 5 becomes yesterday's 5
// after one day, but 0 after three. The old value must be copied before it is cleared.
static void passDays(Tally& tally, int days, int weeks) {
    if (days != 0) tally.yesterday = days == 1 ? tally.today : 0;
    if (days != 0) tally.today = 0;
    if (weeks != 0) tally.lastWeek = weeks == 1 ? tally.week : 0;
    if (weeks != 0) tally.week = 0;
}

static Tallies& talliesOf(Player& player) {
    Tallies& tallies = player.get<Tallies>();
    // A new record has day 0, so its first call finds a long gap, but no counts to move.
    int days = player.game.today() - tallies.day, weeks = weekOf(player.game) - tallies.week;
    if (days == 0) return tallies;
    tallies.day += days;
    tallies.week += weeks;
    for (auto& [what, byTarget] : tallies.counts) {
        for (auto& [target, counts] : byTarget) {
            passDays(counts.amounts, days, weeks);
            passDays(counts.times, days, weeks);
        }
    }
    return tallies;
}

static void count(Tally& tally, std::int64_t amount) {
    tally.today += amount;
    tally.week += amount;
    tally.ever += amount;
    tally.best = std::max(tally.best, amount);
}

// Packets that aren't marked ONCE may report only these deeds.
static bool isRepeated(Did what) {
    using enum Did;
    // Relies on the order of Did: a deed added at the end falls under `>= warScore`, and so is
    // accepted from repeated packets too.
    return what <= enterMap || what == power || what == login || what == wear || what == killElite || what == chat ||
           what == open || what >= warScore;
}

void did(Player& player, Deed deed) {
    const Request& request = player.game.unsaved<Request>();
    if (deed.what == Did::spend) request.mustSpend(player);
    else if (!isRepeated(deed.what)) request.mustBeOnce(player);
    auto& byTarget = talliesOf(player).counts[deed.what];
    // Target 0 holds the sum over all targets. The set keeps a deed without a target from being
    // counted twice there.
    for (int target : std::set{0, deed.target}) {
        count(byTarget[target].amounts, deed.amount);
        count(byTarget[target].times, 1);
    }
    for (auto* hear : player.game.hooks.deed) guarded("a deed", [&] { hear(player, deed); });
}

// Leaves today, yesterday and week alone, checks no request and calls no hooks.
void countPastDeed(Player& player, Deed deed) {
    auto& byTarget = talliesOf(player).counts[deed.what];
    for (int target : std::set{0, deed.target}) {
        byTarget[target].amounts.lastWeek += deed.amount;
        byTarget[target].amounts.ever += deed.amount;
        byTarget[target].amounts.best = std::max(byTarget[target].amounts.best, deed.amount);
        byTarget[target].times.lastWeek += 1;
        byTarget[target].times.ever += 1;
    }
}

static Counts countsOf(Player& player, Did what, int target) {
    auto* byTarget = findIn(talliesOf(player).counts, what);
    return byTarget ? valueIn(*byTarget, target) : Counts();
}

Tally tally(Player& player, Did what, int target) { return countsOf(player, what, target).amounts; }
Tally times(Player& player, Did what, int target) { return countsOf(player, what, target).times; }

// ---- attempts

struct AttemptCounts {
    int used = 0, bought = 0, kept = 0;
    RECORD(used, bought, kept)
};
struct AttemptsToday {
    int day = 0;
    std::map<int, AttemptCounts> byFunction;
    // Noted by use(), because newDay() knows only the function's number, not its Attempts.
    std::map<int, int> free;
    void newDay() {  // paid attempts stay until the player uses them
        for (auto& [function, counts] : byFunction) {
            // Free attempts count as used first. With 3 free, 2 paid and 4 used, 1 is kept; with
            // only 2 used, both paid ones are kept and the spare free one expires.
            int paid = counts.bought + counts.kept;
            counts = {.kept = std::clamp(free[function] + paid - counts.used, 0, paid)};
        }
    }
    RECORD(day, byFunction, free)
};

static AttemptCounts& attemptsOf(Player& player, int function) {
    return player.get<AttemptsToday>().byFunction[function];
}

int Attempts::left(Player& player) const {
    const AttemptCounts& counts = attemptsOf(player, function);
    // Would be negative if `free` were smaller now than when the attempts were used.
    return std::max(0, free + counts.bought + counts.kept - counts.used);
}

int Attempts::used(Player& player) const { return attemptsOf(player, function).used; }
int Attempts::bought(Player& player) const { return attemptsOf(player, function).bought; }

bool Attempts::use(Player& player) const {
    if (left(player) == 0) return false;
    player.get<AttemptsToday>().free[function] = free;
    ++attemptsOf(player, function).used;
    return true;
}

bool Attempts::buy(Player& player, int max, int gold) const {
    // Limits today's purchases only: newDay() sets `bought` to 0, and kept attempts don't count
    // here.
    if (bought(player) >= max) return false;
    if (!player.pay(UPDATE_GOLD, gold)) return false;
    ++attemptsOf(player, function).bought;
    return true;
}

static void countLogin(Player& player) {
    // Both hooks can call this on the same day; the tally lets only the first call report the
    // login.
    if (tally(player, Did::login).today == 0) did(player, {Did::login});
}

// The name makes it run last, after all other features have sent their first data.
static const Feature deeds("~deeds", [](Game& game) {
    game.onEnter(countLogin);
    game.onNewDay(countLogin);
});

}
