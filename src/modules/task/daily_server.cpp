// The four kinds of daily quests. Their awards can be claimed even after midnight.

#include "config/DupRow.h"
#include "config/MonsterRow.h"
#include "config/TaskDefine.h"
#include "modules/task/TaskServer.h"
#include "server/Awards.h"

namespace server {

// Used both for the price shown in the quest's record and for the charge in onCSTaskAllFinish, so
// the two agree.
constexpr int goldPerCycle = 10;
// An upper limit: acceptDailyTask shortens it when the day ends sooner.
constexpr std::int64_t secondsUntilItFinishesItself = 2 * 3600;

// The cycles between paidCycles and finishedCycles are owed to the player: with 5 finished and 3
// paid, the next claim pays 2.
struct DailyRun {
    int level = 1;  // the player's level when he accepted the quest; chooses the monsters
    int finishedCycles = 0, paidCycles = 0, num = 0;  // num: monsters killed in the current cycle
    std::int64_t autoTime = 0;                        // when the quest finishes by itself
    bool isLeftOver = false;  // from an earlier day: it counts as finished and waits for its claim
    RECORD(level, finishedCycles, paidCycles, num, autoTime, isLeftOver)
};

// A run stays in the map until its last cycle is paid, even across midnight, and blocks a new run
// of the same quest for that long.
struct DailyTasks {
    int day = 0;
    std::map<int, DailyRun> runs;
    std::vector<int> doneToday;
    int acceptedOn = 0, acceptedBefore = 0;  // the last two days on which the player accepted 每日历练
    RECORD(day, runs, doneToday, acceptedOn, acceptedBefore)

    // Running quests count as finished.
    void newDay() {
        doneToday.clear();
        for (auto& [taskId, run] : runs) {
            // paidCycles is kept, so a run of 10 cycles with 4 already paid still pays 6 after
            // midnight, not 10.
            run.finishedCycles = conf::task().at(taskId).total;
            run.isLeftOver = true;
        }
    }
};

// ---- state

static bool isDoneToday(Player& player, int taskId) { return contains(player.get<DailyTasks>().doneToday, taskId); }

// Decides two things: whether the stamina quest is offered, and the staminaActive flag in the
// list.
static bool hasPassedTeamDungeon(Player& player) {
    return tally(player, Did::passDupKind, int(DupType::MATCH)).today > 0;
}

// A quest is offered if the level suffices, it wasn't completed today, no run of it is left, and
// the condition of its kind holds. Both the list and acceptDailyTask ask here, so a request can't
// accept what the list wouldn't offer.
static bool isDailyOffered(Player& player, const TaskRow& row) {
    if (player.data.level < row.level || isDoneToday(player, row.id)) return false;
    if (player.get<DailyTasks>().runs.contains(row.id)) return false;
    switch (row.type) {
    case TaskType::TYPE_DAILY: return true;
    case TaskType::TYPE_GUILD: return !player.data.guildName.empty();
    // Opens when the daily quest has been fully paid today. Claiming a left-over run doesn't open
    // it, because payDailyTask doesn't enter such runs in doneToday.
    case TaskType::TYPE_BOUNTIY: return isDoneToday(player, TaskDefine::DAILY_TASK_ID);
    case TaskType::TYPE_POWER: return hasPassedTeamDungeon(player);
    default: return false;
    }
}

static bool isHunting(const TaskRow& row, const DailyRun& run) { return run.finishedCycles < row.total; }

// The quest's monsters are those that auto-fight chooses for its level.
static TaskContent goalOfRun(const TaskRow& row, const DailyRun& run) {
    constexpr int levelsAround = 5;
    TaskContent goal{.id = 1, .contentType = row.goal, .num = run.num, .total = row.goal_total};
    for (const MonsterGuajiRow& place : conf::monster_guaji().rows()) {
        // Uses the level stored at acceptance, so the monsters don't change when the player levels
        // up during a run. The first range that includes the level wins; without one, the goal
        // gets no monster and no place.
        if (run.level < place.grade_mix || run.level > place.grade_max) continue;
        int level = conf::monster().at(place.monster_id).lv;
        // For goals by level, packs a range around the monster's level: level 40 gives 35 * 1000 +
        // 45 = 35045, which getKillLevel and isWithinLevels take apart again.
        goal.target = row.goal == EVENT_KILL ? place.monster_id : (level - levelsAround) * 1000 + level + levelsAround;
        goal.mapId = place.mapid;
        goal.x = place.x;
        goal.y = place.y;
        break;
    }
    return goal;
}

// The awards depend on the player's present level, as in the client.
static const DailyAwardRow& dailyAwardsOf(const Player& player, const TaskRow& row) {
    return conf::dailyAward(row.type, int(player.data.level));
}

static TaskAccept recordOfRun(const Player& player, const TaskRow& row, const DailyRun& run) {
    const DailyAwardRow& awards = dailyAwardsOf(player, row);
    // isToday is 1 for a left-over run and 0 for one begun today. cycle counts from 1 and stops at
    // the total: with 3 of 10 finished it is 4, with 10 finished it stays 10.
    return {.taskId = row.id,
            .isFinish = run.finishedCycles >= row.total,
            .isToday = run.isLeftOver ? 1 : 0,
            .cycle = std::min(run.finishedCycles + 1, row.total),
            .total = row.total,
            .awardCycle = run.paidCycles,
            .autoTime = run.autoTime,
            .consumeGold = goldPerCycle,
            .awardList = awards.award_list_1,
            .extAwardList = awards.extend_award,
            .contentList = {goalOfRun(row, run)}};
}

// Appends to a list that the caller has already begun with the main and branch quests.
void listDailyTasks(Player& player, SC_TASK_INFO& list) {
    for (const TaskRow& row : conf::task().rows()) {
        if (isDailyOffered(player, row)) list.triggerList.push_back({row.id});
    }
    for (const auto& [taskId, run] : player.get<DailyTasks>().runs) {
        list.acceptList.push_back(recordOfRun(player, conf::task().at(taskId), run));
    }
    list.staminaActive = hasPassedTeamDungeon(player);
}

// ---- course

bool acceptDailyTask(Player& player, const TaskRow& row) {
    if (!isDailyOffered(player, row)) return false;
    DailyTasks& daily = player.get<DailyTasks>();
    // Accepted at 10:00, the quest finishes itself at 12:00; accepted at 23:00, it does so when
    // the next day starts.
    std::int64_t autoTime = std::min(player.game.now() + secondsUntilItFinishesItself, player.game.dayStart(1));
    daily.runs[row.id] = {.level = int(player.data.level), .autoTime = autoTime};
    if (row.id == TaskDefine::DAILY_TASK_ID) {
        // Moves the previous day of acceptance back before today overwrites it. Otherwise
        // accepting today would hide that the player also accepted yesterday.
        daily.acceptedBefore = std::exchange(daily.acceptedOn, player.game.today());
    }
    return true;
}

// Checks both stored days, because yesterday is in acceptedOn until the player accepts again
// today, and in acceptedBefore afterwards.
bool hasAcceptedDailyQuestYesterday(Player& player) {
    const DailyTasks& daily = player.get<DailyTasks>();
    int yesterday = player.game.today() - 1;
    return daily.acceptedOn == yesterday || daily.acceptedBefore == yesterday;
}

// The counter restarts for the next cycle, but stays full after the last one, so the finished
// quest shows its whole goal. The deed is reported once for each cycle, even when several finish
// together.
static void finishCycles(Player& player, const TaskRow& row, DailyRun& run, int cycles) {
    run.finishedCycles += cycles;
    run.num = run.finishedCycles < row.total ? 0 : row.goal_total;
    sendTaskList(player);
    for (int cycle = 0; cycle < cycles; ++cycle) did(player, {Did::taskOfType, int(row.type)});
}

void countForDailyTasks(Player& player, const Deed& deed) {
    // Also ends calls caused by the deeds that finishCycles reports, before they reach the runs
    // that are being looped over.
    if (deed.what != Did::kill) return;
    for (auto& [taskId, run] : player.get<DailyTasks>().runs) {
        const TaskRow& row = conf::task().at(taskId);
        // There is no break, so one kill advances all running quests whose goal it meets.
        if (!isHunting(row, run) || !isGoalOf(goalOfRun(row, run), deed)) continue;
        // The kill that completes a cycle sends the whole list through finishCycles; the others
        // send just this quest's new count.
        if (++run.num >= row.goal_total) finishCycles(player, row, run, 1);
        else player.send(SC_TASK_UPDATE{taskId, false, {goalOfRun(row, run)}});
    }
}

static void onCSTaskAllFinish(Player& player, const CS_TASK_ALL_FINISH& request) {
    auto& runs = player.get<DailyTasks>().runs;
    bool isForSale = request.taskId == TaskDefine::DAILY_TASK_ID || request.taskId == TaskDefine::GUILD_TASK_ID;
    if (!isForSale || !runs.contains(request.taskId)) return;
    const TaskRow& row = conf::task().at(request.taskId);
    DailyRun& run = runs.at(row.id);
    int cycles = row.total - run.finishedCycles;
    // Must come before the payment: a finished quest has no cycles left to buy.
    if (!isHunting(row, run)) return;
    // Charges for the missing cycles only: with 3 of 10 finished, 7 * 10 = 70 gold. If the payment
    // fails, the run stays as it was.
    if (player.pay(UPDATE_GOLD, cycles * goldPerCycle)) finishCycles(player, row, run, cycles);
}

// Looks at online players only; others are caught up in the first pass after they return.
// Left-over runs are skipped, since newDay has already finished them.
static void finishOverdueTasks(Game& game, double) {
    for (Player* player : game.online()) {
        for (auto& [taskId, run] : player->get<DailyTasks>().runs) {
            const TaskRow& row = conf::task().at(taskId);
            if (isHunting(row, run) && run.autoTime <= game.now()) {
                finishCycles(*player, row, run, row.total - run.finishedCycles);
            }
        }
    }
}

void payDailyTask(Player& player, const TaskRow& row) {
    DailyTasks& daily = player.get<DailyTasks>();
    if (!daily.runs.contains(row.id)) return;
    DailyRun& run = daily.runs.at(row.id);
    // Marks the cycles as paid and takes the difference in one step, so a second claim finds 0 and
    // stops at the next line.
    int cycles = run.finishedCycles - std::exchange(run.paidCycles, run.finishedCycles);
    if (cycles == 0) return;

    const DailyAwardRow& awards = dailyAwardsOf(player, row);
    Awards paid = awards.award_list_1;
    for (Award& award : paid) award.cnt *= cycles;
    bool isComplete = run.finishedCycles == row.total;
    // Added after the multiplication, so the extra award is paid once for the whole quest and not
    // for each cycle.
    if (isComplete) paid.insert(paid.end(), awards.extend_award.begin(), awards.extend_award.end());
    // A left-over run isn't entered as done today, so the player can still accept today's quest
    // after claiming it.
    if (isComplete && !run.isLeftOver) daily.doneToday.push_back(row.id);
    // Destroys what run refers to, so whatever is needed from it must be read before this line.
    if (isComplete) daily.runs.erase(row.id);

    player.send(SC_TASK_GET_AWARD{row.id, paid});
    grant(player, paid, BagSource::SUBMIT_TASK);
    if (isComplete) did(player, {Did::task, row.id});
    sendTaskList(player);
}

// The client keeps quests that a new list lacks, so those that are no longer offered are deleted one by one.
static void renewDailyTasks(Player& player) {
    // These three depend on a guild, on the daily quest or on a dungeon passed today. The daily
    // quest itself isn't deleted, as it needs nothing but the level.
    for (int taskId : {TaskDefine::GUILD_TASK_ID, TaskDefine::BOUNTIY_TASK_ID, TaskDefine::POWER_TASK_ID}) {
        if (!player.get<DailyTasks>().runs.contains(taskId)) player.send(SC_TASK_DEL{taskId});
    }
    sendTaskList(player);
}

// After leaving the guild, the player may finish the guild quest that he has begun.
static void withdrawGuildTask(Player& player, const Deed& deed) {
    if (deed.what == Did::leaveGuild && !player.isBot()) renewDailyTasks(player);
}

static const Feature dailyTasks("taskDaily", [](Game& game) {
    game.on(onCSTaskAllFinish);
    game.onDeed(withdrawGuildTask);
    game.onPass(finishOverdueTasks);
    game.onNewDay(renewDailyTasks);
});

}
