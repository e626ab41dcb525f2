/*
 * Turns the player's quests into rows for the quest window, sorted into three titled groups.
 * combinationTaskConnentUIData() passes main and branch quests to one listRowOf() overload and the
 * daily kinds to the other, which also keeps the whole DailyTaskState in the row. Rows point into
 * the quest table and don't own its entries.
 */
#include "modules/task/ui/TaskList.h"

#include "core/utils/Lang.h"
#include "modules/task/TaskLogic.h"

std::string titleOfDailyKind(TaskType kind) {
    constexpr int textBountyQuests = 100522, textGuildQuests = 100523, textStaminaQuests = 100524,
                  textDailyQuests = 100521;
    switch (kind) {
    case TaskType::TYPE_BOUNTIY: return lang(textBountyQuests);  // 悬赏任务
    case TaskType::TYPE_GUILD: return lang(textGuildQuests);     // 帮派任务
    case TaskType::TYPE_POWER: return lang(textStaminaQuests);   // 体力任务
    default: return lang(textDailyQuests);                       // 每日历练
    }
}

static TaskListRow listRowOf(const TaskRow& row) {
    TaskGoalText goal = TaskLogic::getContent(row.id);
    bool isHis = row.type == TaskType::TYPE_MAIN || taskInfo().getAccept(row.id);
    // A main quest counts as accepted even without an accept record. An award that can be claimed
    // outranks both cases.
    TaskState state = goal.canGetAward ? TASK_STATE_FINISH_HAD_AWARD
                      : isHis          ? TASK_STATE_ACCEPT
                                       : TASK_STATE_NOT_ACCEPT;
    return {&row, row.name, state, goal.text, {}};
}

static TaskState stateOfDaily(const DailyTaskState& daily) {
    if (daily.isShowDone) return TASK_STATE_FINISH;
    if (daily.isDisableAccept) return TASK_STATE_NOT_OPEN;
    // With isShowSubmit, 10 of 10 cycles give TASK_STATE_FINISH_HAD_AWARD, but 4 of 10 give
    // TASK_STATE_CAN_SUBMIT.
    if (daily.isShowSubmit)
        return daily.finishCycle == daily.total ? TASK_STATE_FINISH_HAD_AWARD : TASK_STATE_CAN_SUBMIT;
    return daily.isShowAccept ? TASK_STATE_NOT_ACCEPT : TASK_STATE_ACCEPT;
}

static TaskListRow listRowOf(TaskType kind) {
    DailyTaskState daily = TaskLogic::getDailyTypeTaskDataByTaskType(kind);
    return {&conf::task().at(daily.taskId), titleOfDailyKind(kind), stateOfDaily(daily), daily.content, daily};
}

std::vector<TaskListGroup> combinationTaskConnentUIData() {
    using enum TaskType;
    constexpr int textMainQuests = 100518, textBranchQuests = 100519, textDailyQuests = 100520;
    TaskListGroup main{textMainQuests}, branch{textBranchQuests}, daily{textDailyQuests};
    for (int taskId : TaskLogic::getList()) {
        const TaskRow& row = conf::task().at(taskId);
        // The assignment keeps one main row, the last if the list has several, while branch rows
        // add up.
        if (row.type == TYPE_MAIN) main.sub = {listRowOf(row)};
        if (row.type == TYPE_BRANCH) branch.sub.push_back(listRowOf(row));
    }
    for (TaskType kind : {TYPE_DAILY, TYPE_GUILD, TYPE_POWER}) daily.sub.push_back(listRowOf(kind));
    return {main, branch, daily};
}
