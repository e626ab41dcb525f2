// The tower. Each day the player starts at its first floor again, and can sweep the floors that he has passed before.

#include "modules/dup/DupServer.h"
#include "server/Fight.h"

namespace server {

constexpr std::size_t rankedClimbers = 20;

// Holds only the climb of one day. Which floors were ever passed is asked through hasPassed(), so
// resetting this record costs no first pass.
struct TowerToday {
    int day = 0;
    int passed = 0;  // the highest floor passed on `day`
    void newDay() { passed = 0; }
    RECORD(day, passed)
};

// The last passed row wins, so the rows must be ordered from the lowest floor to the highest.
// Returns nullptr if no floor was passed.
static const DupPressureRow* highestFloor(Player& player) {
    const DupPressureRow* highest = nullptr;
    for (const DupPressureRow& floor : conf::dup_pressure().rows()) {
        if (hasPassed(player, floor.id)) highest = &floor;
    }
    return highest;
}

static int heightOf(Player& player) {
    const DupPressureRow* highest = highestFloor(player);
    return highest ? highest->pass_id : 0;
}

// Depends on today's climb alone: with 3 floors passed today, floors 1 to 3 are passed, 4 is
// current and 5 is locked, even if the player reached floor 9 earlier.
static FloorState stateOf(Player& player, const DupPressureRow& floor) {
    int passed = player.get<TowerToday>().passed;
    return floor.pass_id <= passed       ? FloorState::passed
           : floor.pass_id == passed + 1 ? FloorState::current
                                         : FloorState::locked;
}

static void sendChapter(Player& player) {
    const DupPressureRow* highest = highestFloor(player);
    SC_DUP_STRESS_CHAPTER packet{.maxPassNum = highest ? highest->id : 0};
    // A sweep is offered only while today's climb is below the best height.
    if (heightOf(player) > player.get<TowerToday>().passed) packet.sweepDupId = packet.maxPassNum;
    for (const DupPressureRow& floor : conf::dup_pressure().rows()) {
        // Later rows overwrite earlier ones, so this ends as the chapter of today's current floor,
        // or of the last floor when all are passed. newChapterId does the same for the best height
        // plus one.
        if (stateOf(player, floor) != FloorState::locked) packet.curChapterId = floor.chapter;
        if (floor.pass_id <= heightOf(player) + 1) packet.newChapterId = floor.chapter;
    }
    // Needs a second pass, because curChapterId is only final after the first.
    for (const DupPressureRow& floor : conf::dup_pressure().rows()) {
        if (floor.chapter != packet.curChapterId) continue;
        packet.chapter.push_back({floor.id, stateOf(player, floor), hasPassed(player, floor.id)});
    }
    player.send(packet);
}

static void onCSDupStressChapter(Player& player, const CS_DUP_STRESS_CHAPTER&) { sendChapter(player); }

static void onCSDupStressSweep(Player& player, const CS_DUP_STRESS_SWEEP&) {
    constexpr int textNothingToSweep = 10348;
    // passed is a reference into the player's record, so the assignment further down stores the
    // new climb.
    int height = heightOf(player), &passed = player.get<TowerToday>().passed;
    if (!maySweepOrSay(player)) return;
    if (height <= passed) return player.sayError(textNothingToSweep);
    DupAwardGroups results;
    for (const DupPressureRow& floor : conf::dup_pressure().rows()) {
        // With 3 floors passed today and a best height of 9, floors 4 to 9 are swept, each for its
        // drop award only.
        if (floor.pass_id <= passed || floor.pass_id > height) continue;
        const DupRow& row = conf::duplicate().at(floor.id);
        results.push_back({.awardItem = awardsWithBonus(player.game, row, row.drop_award), .dupId = floor.id});
    }
    // Must follow the loop, which still needs the old value, and precede sendChapter(), which
    // reports the new one.
    passed = height;
    settleSweep(player, DupType::STRESS, results, int(results.size()));
    sendChapter(player);
}

// Players at the same height are ranked by their power.
static void onCSDupStressRank(Player& player, const CS_DUP_STRESS_RANK&) {
    std::vector<Player*> climbers = player.game.everybody();
    std::erase_if(climbers, [](Player* one) { return heightOf(*one) == 0; });
    // Pairs compare the height first: floor 12 with power 500 stands above floor 11 with power
    // 9000.
    std::ranges::stable_sort(climbers, std::greater(),
                             [](Player* one) { return std::pair(heightOf(*one), one->data.fight); });
    SC_DUP_STRESS_RANK ranking{.dupNo = heightOf(player)};
    for (std::size_t i = 0; i < climbers.size(); ++i) {
        Player& one = *climbers[i];
        if (i < rankedClimbers) ranking.player.push_back({one.id, one.data.playerName, heightOf(one)});
        // The loop runs past the listed places so that a player further down still learns his
        // rank. One who has passed no floor isn't among the climbers and gets none here.
        if (&one == &player) ranking.rank = int(i) + 1;
    }
    player.send(ranking);
}

struct TowerRun : DupRun {
    using DupRun::DupRun;
    const DupPressureRow& floor = conf::dup_pressure().at(row.id);

    void tellTrace(Player& one) override { one.send(SC_DUP_STRESS_TRACE{{endTime}}); }
    void onWin(Player& one) override {
        int& passed = one.get<TowerToday>().passed;
        // Only the next floor in order raises the count, so the day's climb has no gaps and no
        // floor counts twice. The awards below don't depend on this.
        if (isOfToday() && passed + 1 == floor.pass_id) ++passed;
        DupAwardGroups awards{{prizes(row.drop_award)}};
        // The first-pass group is put in front of the drop awards, which are given either way.
        if (!hasPassed(one, row.id)) awards.insert(awards.begin(), {prizes(row.first_award), DupAwardType::firstPass});
        settle(one, awards);
    }
};

// Entry follows today's climb: a floor passed on an earlier day is still notOpen until the player
// has climbed or swept up to it.
static DupApplyResult refuseFloor(Player& player, const DupRow& row) {
    FloorState state = stateOf(player, conf::dup_pressure().at(row.id));
    if (state == FloorState::current) return DupApplyResult::ok;
    return state == FloorState::passed ? DupApplyResult::alreadyPassed : DupApplyResult::notOpen;
}

// If the player may not enter the next floor, he is sent home.
static void onCSDupNext(Player& player, const CS_DUP_NEXT&) {
    TowerRun* run = player.in<TowerRun>();
    if (!run || !run->isOver()) return;
    enterDup(player, run->floor.next_id);
    // Still being in the old run shows that enterDup() didn't move him.
    if (player.currentPlay() == run) goHome(player);
}

// A character that starts at a higher level has passed the floors that need far less power than he has, but never the
// last one.
static void prepareTower(Player& player, int level) {
    for (const DupPressureRow& floor : conf::dup_pressure().rows()) {
        bool isBehindHim =
            floor.fighting <= expectedFight(level) * 7 / 10 && conf::duplicate().at(floor.id).enter_lev < level;
        // Stops at the first floor that is too hard instead of skipping it, so the marked floors
        // run unbroken from the first. With an expected power of 10000, floors up to 7000 qualify.
        if (!isBehindHim || floor.next_id == 0) return;
        markPassed(player, floor.id);
    }
}

static const Feature towerDungeon("dupTower", [](Game& game) {
    addDupKind<TowerRun>(game, {DupType::STRESS}, refuseFloor);
    game.on(onCSDupStressChapter);
    game.on(onCSDupStressSweep);
    game.on(onCSDupStressRank);
    game.on(onCSDupNext);
    game.onStartAtLevel(prepareTower);
});

}
