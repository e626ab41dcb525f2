/*
 * Keeps the quest list in taskInfo() in step with the server and tells the rest of the game about
 * changes through Event::TaskUpdate. Handlers that change the list do so before they dispatch, so
 * listeners already see the new state; the event carries what is known of the old one. Entering
 * the game sets isInit and requests the list, and the first SC_TASK_INFO uses up that flag. The
 * feature at the end registers the screens, the handlers and the functions that other modules
 * call.
 */
#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/frames/TabFrame.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/dress/Dress.h"
#include "modules/item/Award.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/sdk/SdkUser.h"
#include "modules/task/Songs.h"
#include "modules/task/Task.h"
#include "modules/task/TaskReactions.h"
#include "modules/task/trace/TaskTraceManager.h"
#include "modules/task/ui/SongUI.h"
#include "modules/task/ui/TaskChapterUI.h"
#include "modules/task/ui/TaskSubmitUI.h"
#include "modules/task/ui/TaskWindowUI.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"

// Builds the event for one quest without an earlier state. Both flags follow from the source, so
// they can't contradict it.
static Event::TaskUpdate updateOf(int taskId, TaskUpdateSource source) {
    return {.preTaskList = {{taskId, std::nullopt}},
            .source = source,
            .isAccept = source == TASK_UPDATE_SOURCE_SCTaskAccept,
            .isSubmit = source == TASK_UPDATE_SOURCE_SCTaskSubmit};
}

// ---- the list

static void onEnterGameStart(const Event::EnterGameStart&) {
    taskInfo().isInit = true;
    network().sendMsg(CS_TASK_INFO{});
}

static void onSCTaskInfo(const SC_TASK_INFO& list) {
    TaskInfo& info = taskInfo();
    // Reading the flag also clears it, so only the first list after entering the game counts as
    // the initial one.
    Event::TaskUpdate update{.source = TASK_UPDATE_SOURCE_SCTaskInfo, .isInit = std::exchange(info.isInit, false)};
    info.isStaminaTaskActivate = list.staminaActive;
    // The first list is taken as complete, and quests it doesn't name are dropped. Later lists are
    // merged: a quest they don't name stays as it is.
    if (update.isInit) {
        std::set<int> ids;
        for (const TaskTrigger& trigger : list.triggerList) ids.insert(trigger.taskId);
        for (const TaskAccept& accepted : list.acceptList) ids.insert(accepted.taskId);
        info.keepOnly(ids);
    }
    // A quest is kept either as a trigger or as accepted, so each loop removes the other entry. If
    // an id is in both lists, the accepted one wins because its loop runs second.
    for (const TaskTrigger& trigger : list.triggerList) {
        update.preTaskList[trigger.taskId] = std::nullopt;
        info.removeAccept(trigger.taskId);
        info.setTrigger(trigger);
    }
    for (const TaskAccept& accepted : list.acceptList) {
        const TaskAccept* old = info.getAccept(accepted.taskId);
        // The old values must be copied before setAccept below replaces the entry. A quest that
        // wasn't accepted before gets an empty PreTask.
        update.preTaskList[accepted.taskId] = old ? PreTask{old->isFinish, old->cycle, old->autoTime} : PreTask{};
        info.removeTrigger(accepted.taskId);
        info.setAccept(accepted);
    }
    // The reforged sword isn't presented again after a new login.
    if (update.isInit && info.getMainTaskId() == TaskDefine::CHAPTER1_LAST_TASK_ID) info.setChapterAwardUIOpen(true);
    eventBus().dispatch(update);
}

// When enough is gathered, the player brings it to the quest's NPC.
static void endGathering(const TaskAccept* quest) {
    // Only the quest that the player is working on counts; finishing another gathering quest
    // meanwhile must not redirect him.
    if (!quest || !quest->asksFor(EVENT_COLLECT) || taskInfo().getDoingTaskId() != quest->taskId) return;
    taskInfo().setNextTaskId(quest->taskId);
    if (!onHook().getIsAutoBattle()) onHook().stopOnHook();  // auto-fight was only gathering
}

static void onSCTaskUpdate(const SC_TASK_UPDATE& progress) {
    const TaskAccept* old = taskInfo().getAccept(progress.taskId);
    // Taken before updateAccept changes the entry, or the step from unfinished to finished
    // couldn't be seen below. A repeated message for a finished quest therefore doesn't end the
    // gathering again.
    PreTask before = old ? PreTask{old->isFinish} : PreTask{};
    taskInfo().updateAccept(progress.taskId, progress.isFinish, progress.contentList);
    if (progress.isFinish && before.isFinish == false) endGathering(taskInfo().getAccept(progress.taskId));
    eventBus().dispatch(Event::TaskUpdate{{{progress.taskId, before}}, TASK_UPDATE_SOURCE_SCTaskUpdate});
}

static void onSCTaskDel(const SC_TASK_DEL& gone) {
    taskInfo().removeTrigger(gone.taskId);
    taskInfo().removeAccept(gone.taskId);
    pursuits().endQuest(gone.taskId);
    eventBus().dispatch(updateOf(gone.taskId, TASK_UPDATE_SOURCE_SCTaskDel));
}

// ---- answers

static void onSCTaskAccept(const SC_TASK_ACCEPT& answer) {
    // A refusal leaves the trigger in place. A success only removes it here; the accepted entry is
    // stored by onSCTaskInfo.
    if (answer.result != Refused::no) return;
    taskInfo().removeTrigger(answer.taskId);
    eventBus().dispatch(updateOf(answer.taskId, TASK_UPDATE_SOURCE_SCTaskAccept));
}

// Ends auto-fight after a quest: the player might die in a fight with a boss that he has met on his way.
static void stopQuestHunt() {
    onHook().stopOnHook();
    sceneProxy().resetPlayerTargetId();
}

static void finishQuest(int taskId) {
    const TaskAccept* known = taskInfo().getAccept(taskId);
    // A copy, because removeAccept below drops the entry while the award is still needed for the
    // flight at the end.
    std::optional<TaskAccept> accepted = known ? std::optional(*known) : std::nullopt;
    // The next quest would end auto-fight, so it waits if the player hunts one kind of monster or is away.
    bool wasCurrentQuest = taskInfo().getDoingTaskId() == taskId;
    bool mustNotStop = onHook().getTargetMonTid() != 0 || uiManager().isAway();
    // Three things must hold together: auto-fight is on, the player has a target monster or is
    // away, and the pursuit blocks quests. If one is missing, the next quest may take over.
    bool keepsHunting = onHook().getIsAutoBattle() && mustNotStop && pursuits().blocksQuests();
    bool isOnHisWay = sceneProxy().playerIsAutoFindPath() || sceneProxy().playerIsChangeMapIng();
    bool isSentElsewhere = isOnHisWay && taskInfo().hasOtherPlans;
    if (TaskLogic::checkIsMainTask(taskId)) {
        // Only a main quest touches this flag. The next quest doesn't follow by itself after a
        // level quest, during a protected hunt, or while the player is on his way somewhere with
        // other plans.
        taskInfo().setAutoNext(!TaskLogic::isLevelMainTask(taskId) && !keepsHunting && !isSentElsewhere);
        if (taskInfo().isAutoNext()) pursuits().allowQuests();
    }
    // Gathering stops for a submitted quest of any type, whereas the hunt below stops only for the
    // main quest that the player was working on.
    if (accepted && accepted->asksFor(EVENT_COLLECT)) onHook().stopOnHook();
    bool isForTheStory = wasCurrentQuest && TaskLogic::checkIsMainTask(taskId);
    if (isForTheStory && accepted && accepted->asksFor(EVENT_KILL_LEVEL)) stopQuestHunt();
    taskInfo().removeAccept(taskId);
    pursuits().endQuest(taskId);
    if (accepted) TaskLogic::flySubmitAward(*accepted);
}

static void onSCTaskSubmit(const SC_TASK_SUBMIT& answer) {
    constexpr int paramEndOfFirstSteps = 319;
    // The order matters: finishQuest may let the award fly out of the submit dialog, so the dialog
    // is closed afterwards. It is closed after a refusal too, but then no event follows.
    if (answer.result == Refused::no) finishQuest(answer.taskId);
    uiManager().closeSilently(Screen::TaskSubmitUI);
    if (answer.result != Refused::no) return;
    eventBus().dispatch(updateOf(answer.taskId, TASK_UPDATE_SOURCE_SCTaskSubmit));
    if (answer.taskId == conf::systemParam(paramEndOfFirstSteps)) SdkUser::notifyNewHandFinished();
}

static void onSCTaskSubmitAward(const SC_TASK_SUBMIT_AWARD& award) {
    constexpr int textVipBonus = 69067, minVip = 3;
    if (award.flag == 1 && master().attributes().vip >= minVip) say(textVipBonus);
}

static void onSCTaskGetAward(const SC_TASK_GET_AWARD& award) {
    taskInfo().removeAccept(award.taskId);
    eventBus().dispatch(updateOf(award.taskId, TASK_UPDATE_SOURCE_SCTaskGetAward));
    eventBus().dispatch(Event::UpdateFrameSmallRedDot{});
    // Comes after both events, so the quest and the red dots are up to date before the awards
    // appear.
    if (!award.awardList.empty()) showAwards({.awards = award.awardList});
}

// A quest is over when its award is in the bag.
static void onBagAddUnit(const Event::BagAddUnit& gain) {
    if (gain.source != BagSource::SUBMIT_TASK || gain.paramList.empty()) return;
    // paramList holds the quest's id, followed by pairs of item id and count.
    int taskId = int(gain.paramList[0]);
    taskInfo().removeAccept(taskId);
    eventBus().dispatch(Event::TaskUpdate{{{taskId, std::nullopt}}, TASK_UPDATE_SOURCE_Bag});

    Awards awards = Dress::awardsBesideOffers(gain.unitList);
    // With {7, 10006, 200} the loop adds one award, 200 of item 10006. An id at the end without a
    // count is left out, as i + 1 would be past the end; so are ids without an item row.
    for (std::size_t i = 1; i + 1 < gain.paramList.size(); i += 2) {
        int itemTId = int(gain.paramList[i]);
        if (conf::item_data().find(itemTId)) awards.push_back({itemTId, gain.paramList[i + 1]});
    }
    if (!awards.empty()) showAwards({.awards = std::move(awards)});
}

static const Feature taskFeature("task", [](Client& client) {
    client.hear(onBagAddUnit);
    hud().addPiece<TaskTraceManager>();
    ScreenEntry window{.layout = WindowUI::layout, .isFullScreen = true};
    client.uiManager.add<TaskWindowUI>(Screen::TaskWindowUI, window, TaskDefine::DAILY_TASK_ID);
    client.uiManager.add<DailyTaskWindowUI>(Screen::DailyTaskWindowUI, window);
    client.uiManager.add<TaskSubmitUI>(
        Screen::TaskSubmitUI, {.foreground = Foreground::talk, .isFullScreen = true, .isAnchored = true}, {30001});
    hud().addSlidingScreen(Screen::TaskSubmitUI, {-380, 0});
    client.uiManager.add<TaskChapterUI>(
        Screen::TaskChapterUI, {.foreground = Foreground::presentation, .isFullScreen = true, .isAnchored = true}, 1);
    client.uiManager.add<SongUI>(
        Screen::SongUI,
        {.foreground = Foreground::presentation, .isFullScreen = true, .isAnchored = true, .lowersMusic = true}, 1);
    popUps().add(Screen::SongUI, Turn::news);
    popUps().add(Screen::TaskChapterUI, Turn::news);
    Task::startHummingTimer();

    client.hear(onEnterGameStart);
    Task::addReactions(client);
    client.on(onSCTaskInfo);
    client.on(onSCTaskUpdate);
    client.on(onSCTaskDel);
    client.on(onSCTaskAccept);
    client.on(onSCTaskSubmit);
    client.on(onSCTaskSubmitAward);
    client.on(onSCTaskGetAward);
    for (const char* advice : {"SC_GET_STRONGER_INFO", "SC_ADD_GET_STRONGER_INFO", "SC_RM_GET_STRONGER_INFO"}) {
        client.network.ignore(advice);
    }

    // These entries ignore their argument, since each leads to a fixed place among the quests.
    gainWays().add(113, [](int) { return Task::goOnWithQuests(); });
    gainWays().add(114, [](int) { return Task::openTaskUI(TaskDefine::DAILY_TASK_ID); });
    gainWays().add(115, [](int) { return Task::openTaskUI(TaskDefine::GUILD_TASK_ID); });
    gainWays().add(119, [](int) { TaskInterface::selectTaskUITabByTaskID(TaskDefine::POWER_TASK_ID); });

    // Through these functions the world asks about quests without depending on this module. A
    // chapter of 0 means that there is no current one.
    WorldNeeds& needs = worldNeeds();
    needs.npcStatus = Task::getNpcStatus;
    needs.isMainChapter = Task::isMainChapter;
    needs.taskChapter = [] { return TaskLogic::getCurTaskChapterId().value_or(0); };
    needs.removeCollectDropHpBar = TaskLogic::removeCollectDropHpBar;
    needs.gotoMonsterOnHook = [] { TaskLogic::gotoMonsterOnHook(); };
});
