/*
 * Fills the right side of the quest window for one quest and decides what its buttons do.
 * refreshTaskUIInfo hands the row to the awards, the state texts and the buttons in turn. The same
 * controls serve one quest after another, so each step also hides or empties what the new quest
 * doesn't have. A tap on the right button ends in actOn, which chooses by the state that was on
 * show.
 */
#include "modules/task/ui/TaskDetails.h"

#include "core/base/TapMeaning.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/EscortState.h"
#include "modules/playHall/PlayHall.h"
#include "modules/task/PoolScreen.h"
#include "modules/task/Task.h"

void AwardProgress::showAll(Control& holder, const DailyTaskState& daily) {
    std::vector<DailyAwardShare> shares = TaskLogic::getDailyAwardStr(daily.taskType, daily.finishCycle);
    // With a single share, "award1" is filled and "award2" hidden. A third share would have no
    // node and isn't shown.
    for (std::size_t place : {0u, 1u}) {
        DisplayObject& node = *holder.getChild("award" + std::to_string(place + 1));
        node.setVisible(place < shares.size());
        if (place >= shares.size()) continue;
        AwardProgress& line = rowOf<AwardProgress>(node);
        line.picture->setSpriteFrameByName(TaskLogic::getAwardPicture(shares[place].award_item));
        line.bar->setPercent(shares[place].percent());
        line.value->setString(shares[place].text());
    }
}

void TaskDetails::refreshTaskUIInfo(const TaskListRow& row) {
    lblName->setString(row.name);
    taskDes->setString(TaskLogic::getDescription(row.config->id));
    taskDes->adjustY();
    goal->setString(row.targetDes);
    goal->adjustY();
    showAwards(row);
    refreshTaskState(row);
    refreshButtons(row);
}

void TaskDetails::showAwards(const TaskListRow& row) {
    constexpr int textForAllCycles = 100531;
    template1->setVisible(row.daily.has_value());
    template2->setVisible(!row.daily);
    if (!row.daily) {
        showIn(cellsOf(*template2, "good"), row.config->award);
        // Everything below reads row.daily, which has a value only past this return.
        return;
    }
    showIn(cellsOf(*curAward, "award"), TaskLogic::getDailyAwardConfig(row.daily->taskType).award_list_1);
    AwardProgress::showAll(*maxLoop, *row.daily);
    showIn(cellsOf(*extAward, "good"), row.daily->extAwardList);
    bool hasMoreForAll = !row.daily->extAwardList.empty();
    extTitle->setString(hasMoreForAll ? lang(textForAllCycles, row.daily->total) : "");
}

void TaskDetails::refreshTaskState(const TaskListRow& row) {
    constexpr int textAllDone = 100534, textJoinGuild = 100539, textTeamFirst = 100537, textHowStaminaOpens = 100538;
    TaskType type = row.config->type;
    TaskState state = row.taskState;
    // A main quest never counts as done here: it keeps its goal on show even in a finished state.
    bool isDone = type != TaskType::TYPE_MAIN && (state == TASK_STATE_FINISH || state == TASK_STATE_FINISH_HAD_AWARD);
    goal->setVisible(!isDone);
    curAward->setVisible(row.daily && !isDone);
    lblTaskFinishTips->setString(isDone ? lang(textAllDone) : "");

    // Only guild and power quests explain why they are closed; the others show no hint.
    bool lacksGuild = state == TASK_STATE_NOT_OPEN && type == TaskType::TYPE_GUILD;
    bool lacksTeamRun = state == TASK_STATE_NOT_OPEN && type == TaskType::TYPE_POWER;
    lblTaskOpenTips->setString(lacksGuild ? lang(textJoinGuild) : lacksTeamRun ? lang(textTeamFirst) : "");
    lblStaminaTips->setString(lacksTeamRun ? lang(textHowStaminaOpens) : "");
    extAward->setVisible(!lacksTeamRun);
}

void closeQuestWindows() {
    for (const char* screen : {Screen::DailyTaskWindowUI.name, Screen::TaskWindowUI.name, Screen::PlayHallUI.name}) {
        uiManager().closeSilently(screen);
    }
}

// The light on the button and the choice in actOn share this test, so they agree on when an award
// waits.
static bool hasAwardWaiting(TaskState state) {
    return state == TASK_STATE_CAN_SUBMIT || state == TASK_STATE_FINISH_HAD_AWARD;
}

static int captionFor(const TaskRow& row, TaskState state) {
    constexpr int textGo = 100532, textAccept = 100533, textClaim = 50405, textHandIn = 100540;
    // Main quests come first because they say "go" in whatever state. Past the next line, an award
    // is waiting or the button is hidden.
    if (row.type == TaskType::TYPE_MAIN || state == TASK_STATE_ACCEPT) return textGo;
    if (state == TASK_STATE_NOT_ACCEPT) return textAccept;
    return row.hasEndNpc() ? textHandIn : textClaim;
}

static void actOn(const TaskRow& row, TaskState state) {
    if (EscortState::inConvoyOrGuard()) return refuse(texts::notWhileEscorting);
    // Checked before the state, so such a quest leads to the pool even when it could be accepted
    // or handed in.
    if (TaskLogic::isLevelMainTask(row.id)) {
        uiManager().openUI(Screen::SwordPoolUI);
        uiManager().closeUI(Screen::TaskWindowUI);
    } else if (state == TASK_STATE_NOT_ACCEPT) {
        // The request is sent from here only if gotoNpc returns false; otherwise the tap just
        // starts the way to the NPC. Handing in works alike.
        if (!Task::gotoNpc(row.start_npc_scene, row.start_npc, row.id)) network().sendMsg(CS_TASK_ACCEPT{row.id});
    } else if (hasAwardWaiting(state)) {
        if (!Task::gotoNpc(row.end_npc_scene, row.end_npc, row.id)) network().sendMsg(CS_TASK_GET_AWARD{row.id});
    } else {
        closeQuestWindows();
        TaskLogic::gotoTask(row.id);
    }
    // Reached after each kind of action, but not when an escort made the tap be refused.
    eventBus().dispatch(Event::StopMainTaskGuide{});
}

void TaskDetails::refreshButtons(const TaskListRow& row) {
    const TaskRow* config = row.config;
    TaskState state = row.taskState;
    btnLeft->setVisible(state == TASK_STATE_ACCEPT && row.daily && row.daily->isShowFinish);
    btnLeft->onClick = [config] { TaskLogic::askToFinishAtOnce(config->id); };

    btnRight->setVisible(state != TASK_STATE_FINISH && state != TASK_STATE_NOT_OPEN);
    btnRight->setString(lang(captionFor(*config, state)));
    setHarmless(*btnRight, hasAwardWaiting(state));
    // Captures the config pointer and a copy of the state, not the row: the row belongs to a list
    // that the quest page replaces at updates, while the handler stays on the button.
    btnRight->onClick = [config, state] { actOn(*config, state); };
    showBtnEffect(*btnRight, effects::awardLight, hasAwardWaiting(state));
}
