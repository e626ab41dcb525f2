/*
 * Works out where the player stands with the four kinds of daily quests. A kind is turned into its
 * task id, the id is looked up among the accepted and triggered quests in taskInfo(), and the
 * config tables add levels, totals and awards. Nothing is cached, so each call reflects the list
 * as it is at that moment. The functions in Task at the end sum up the same data over several
 * kinds.
 */
#include "modules/task/DailyTasks.h"

#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/utils/Lang.h"
#include "modules/guild/Guild.h"
#include "modules/master/Master.h"
#include "modules/task/TaskLogic.h"
#include "protocol/PlayerProtocol.h"

std::string DailyAwardShare::text() const { return TaskLogic::numToStr(curNum) + "/" + TaskLogic::numToStr(num); }

namespace TaskLogic {

using enum TaskType;

int getDailyId(TaskType kind) {
    switch (kind) {
    case TYPE_DAILY: return TaskDefine::DAILY_TASK_ID;
    case TYPE_GUILD: return TaskDefine::GUILD_TASK_ID;
    case TYPE_BOUNTIY: return TaskDefine::BOUNTIY_TASK_ID;
    case TYPE_POWER: return TaskDefine::POWER_TASK_ID;
    // isDaily takes 0 as "not a daily kind", so no daily quest may have the id 0.
    default: return 0;
    }
}

bool isDaily(TaskType type) { return getDailyId(type) != 0; }

// ---- the state of a kind

static bool isListed(TaskType kind) {
    return taskInfo().getAccept(getDailyId(kind)) || taskInfo().getTrigger(getDailyId(kind));
}

DailyOpening isDailyOpen(TaskType kind) {
    constexpr int textFromLevel = 69059, textNeedsGuild = 69060, textDailyFirst = 69061;
    int level = conf::task().at(getDailyId(kind)).level;
    if (master().attributes().level < level) return {false, lang(textFromLevel, level)};
    if (kind == TYPE_GUILD && !GuildInterface::getHasGuild()) return {false, lang(textNeedsGuild)};
    // A bounty stays closed while the daily quest is still listed, or while that quest is closed
    // itself. The inner call asks about TYPE_DAILY, which asks about no further kind, so the
    // recursion ends there.
    if (kind == TYPE_BOUNTIY && (isListed(TYPE_DAILY) || !isDailyOpen(TYPE_DAILY)))
        return {false, lang(textDailyFirst)};
    // A listed stamina quest counts as not open, and no reason is given. Look for its entry in the
    // list before relying on this answer.
    if (kind == TYPE_POWER) return {taskInfo().isStaminaTaskActivate && !isListed(TYPE_POWER)};
    return {true};
}

bool isDailyTaskFinish(const TaskAccept* accepted) {
    // The current cycle isn't finished yet, so only cycle - 1 cycles can be paid. In cycle 5 with
    // 3 paid, 3 + 1 < 5 holds and one award is waiting; with 4 paid it doesn't. The sum is 64 bits
    // wide so that it can't overflow.
    return accepted && (accepted->isFinish || accepted->awardCycle + std::int64_t(1) < accepted->cycle);
}

bool isDailyTaskTotalFinish(int taskId) {
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    return accepted && accepted->isFinish && accepted->cycle == accepted->total;
}

std::optional<int> getNextAcceptDailyTaskId() {
    for (TaskType kind : TaskDefine::DAILY_KINDS) {
        const TaskAccept* accepted = taskInfo().getAccept(getDailyId(kind));
        if (accepted && !accepted->isFinish) return accepted->taskId;
    }
    return {};
}

static int finishedCycles(const TaskAccept& accepted) {
    // In cycle 4 of 10, 3 are finished. A cycle of 0 is raised to 1 first, which gives 0 instead
    // of -1.
    return accepted.isFinish ? accepted.total : std::max(accepted.cycle, 1) - 1;
}

static void describeAccepted(DailyTaskState& state, const TaskAccept& accepted) {
    constexpr int textCycleGoal = 100525;
    state.total = accepted.total;
    state.finishCycle = finishedCycles(accepted);
    state.awardCycle = accepted.awardCycle;
    // The caller has already filled in the list from the config; the quest's own list replaces it
    // only if there is one.
    if (accepted.extAwardList) state.extAwardList = *accepted.extAwardList;

    state.isShowShoe = accepted.belongsToToday() && !accepted.isFinish;
    // A quest that is finished or from yesterday can be submitted in any case. One under way needs
    // a finished cycle that isn't paid yet, such as 4 finished and 3 paid.
    state.isShowSubmit = !state.isShowShoe || state.finishCycle > state.awardCycle;
    if (!accepted.belongsToToday()) state.content = lang(textOfYesterday);
    if (!state.isShowShoe) return;
    state.content = lang(textCycleGoal, accepted.cycle, getDailyContent(accepted.taskId));
    state.isShowFinish = state.taskType != TYPE_BOUNTIY && state.taskType != TYPE_POWER;
}

// If a kind is open but not listed, it is done for today: the server has removed it.
DailyTaskState getDailyTypeTaskDataByTaskType(TaskType kind) {
    constexpr int textNotAccepted = 100526;
    DailyTaskState state;
    state.taskType = kind;
    state.taskId = getDailyId(kind);
    state.total = conf::task().at(state.taskId).total;
    state.extAwardList = getDailyAwardConfig(kind).extend_award;

    if (const TaskAccept* accepted = taskInfo().getAccept(state.taskId)) {
        describeAccepted(state, *accepted);
    } else if (!isListed(kind) && isDailyOpen(kind)) {
        // All cycles count as finished and paid, so that getDailyCycleAll still reaches the full
        // total after the entry is gone.
        state.finishCycle = state.awardCycle = state.total;
        state.isShowDone = true;
    } else {
        state.isShowAccept = true;
        // Two cases end up here: the quest is listed as a trigger and can be accepted, or it isn't
        // listed and the kind is closed, which disables the button.
        state.isDisableAccept = !isListed(kind);
        state.content = lang(textNotAccepted);
    }
    return state;
}

// ---- awards

const DailyAwardRow& getDailyAwardConfig(TaskType kind) { return conf::dailyAward(kind, master().attributes().level); }

std::vector<DailyAwardShare> getDailyAwardStr(TaskType kind, int finishCycle) {
    std::int64_t cycles = conf::task().at(getDailyId(kind)).total;
    // Keeps curNum between 0 and num: with 10 cycles, a finishCycle of 12 counts as 10 and one of
    // -1 as 0.
    std::int64_t finished = std::clamp<std::int64_t>(finishCycle, 0, cycles);
    std::vector<DailyAwardShare> shares;
    for (const Award& award : getDailyAwardConfig(kind).award_list_1) {
        // Awards of the same item are merged into one share, in the order of first appearance. Two
        // awards of 30 and 20 with 10 cycles, 4 of them finished, give num 500 and curNum 200.
        auto share = std::ranges::find(shares, award.itemTId, &DailyAwardShare::award_item);
        if (share == shares.end()) share = shares.insert(share, {.award_item = award.itemTId});
        share->num += award.cnt * cycles;
        share->curNum += award.cnt * finished;
    }
    return shares;
}

const char* getAwardPicture(int itemTId) {
    static const std::map<int, const char*> ItemResList = {
        {10006, "qk.img.exp"},           {10007, "qk.img.groupdevote"},   {1030003, "qk.img.money10"},
        {1033001, "qk.img.money12"},     {1090005, "qk.img.beautytoken"}, {18010001, "qk.img.reborndrug"},
        {19070001, "qk.img.scrollbox"},  {19070002, "qk.img.scrollbox"},  {7170001, "qk.img.beautytoken"},
        {7200001, "qk.img.beautytoken"},
    };
    return valueIn(ItemResList, itemTId, "icon.bundle");
}

// ---- requests

void askToFinishAtOnce(int taskId) {
    constexpr int textFinishForGold = 19029;
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    if (!accepted || accepted->isFinish || !accepted->belongsToToday()) return;
    // The cycle under way is paid for too: in cycle 4 of 10 that makes 10 - 4 + 1 = 7 cycles,
    // which cost 35 at 5 gold each.
    std::int64_t cycles = std::int64_t(accepted->total) - accepted->cycle + 1, cost = accepted->consumeGold * cycles;
    // The price in the question fits only the cycle in which it was asked, so the cycle is handed
    // over as the value to watch. It turns to 0 when the quest is gone, finished or no longer
    // today's.
    auto cycle = [taskId] {
        const TaskAccept* now = taskInfo().getAccept(taskId);
        return now && !now->isFinish && now->belongsToToday() ? now->cycle : 0;
    };
    showTips(windowInFront,
             {.text = lang(textFinishForGold, cost, cycles), .validWhileSame = cycle, .confirm = [taskId, cost] {
        // The gold is checked on confirmation, as it may have changed while the question was open.
        if (master().checkGold(cost)) network().sendMsg(CS_TASK_ALL_FINISH{taskId});
    }});
}

}

// ---- for the lists of daily activities

static constexpr int tasksWithAutoFinish[] = {TaskDefine::DAILY_TASK_ID, TaskDefine::GUILD_TASK_ID,
                                              TaskDefine::BOUNTIY_TASK_ID};

Task::DailyCycles Task::getDailyCycleAll() {
    DailyCycles cycles;
    for (TaskType kind : TaskDefine::DAILY_KINDS) {
        DailyTaskState state = TaskLogic::getDailyTypeTaskDataByTaskType(kind);
        const TaskAccept* accepted = taskInfo().getAccept(state.taskId);
        // Yesterday's cycles don't count as done today, though the kind's total still goes into
        // the sum below.
        if (!accepted || accepted->belongsToToday()) cycles.done += state.finishCycle;
        cycles.all += state.total;
    }
    return cycles;
}

std::optional<std::int64_t> Task::getNextAutoFinishTime() {
    std::optional<std::int64_t> next;
    for (int taskId : tasksWithAutoFinish) {
        const TaskAccept* accepted = taskInfo().getAccept(taskId);
        if (!accepted || !accepted->belongsToToday() || accepted->isFinish) continue;
        // For the first quest found, value_or compares its time with itself, so no special start
        // value is needed.
        next = std::min(accepted->autoTime, next.value_or(accepted->autoTime));
    }
    return next;
}

bool Task::hasGetDailyAward() { return std::ranges::any_of(tasksWithAutoFinish, TaskLogic::isDailyTaskTotalFinish); }
