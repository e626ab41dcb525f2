/*
 * Leads the player through a talk with an NPC, from the choice of a quest to a request to the
 * server or a walk to the goal. onShow() settles on taskId_, which the later steps read, and
 * refreshTargetTaskInfo() fills the page and starts the countdown. The submit and close buttons, a
 * tap on the background and the end of the countdown lead to onGet(), which acts on the quest's
 * state at that moment and closes the dialog. checkClose() leaves without a request.
 */
#include "modules/task/ui/TaskSubmitUI.h"

#include "config/SceneRow.h"
#include "core/SystemEvents.h"
#include "core/dialogs/Offline.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/Portrait.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"

static TaskState stateAtNpc(int taskId) {
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    if (!accepted) return TASK_STATE_NOT_ACCEPT;
    return accepted->isFinish ? TASK_STATE_FINISH_HAD_AWARD : TASK_STATE_ACCEPT;
}

static void hideLeftView() { eventBus().dispatch(Event::MainSceneHideLeftView{false}); }

void TaskSubmitUI::build() {
    constexpr int buttonLight = 34030, textAward = 130001;
    touchEnabled = true;
    for (Control* holder : {panel.get(), task.get(), awards.get(), options.get()}) holder->isClickThrough = true;
    npc->touchEnabled = false;
    rewardTxt->setString(lang(textAward));
    addBtnEffect(*submit, buttonLight);
    closeBtn->onClick = [this] { onGet(); };
    submit->onClick = [this] {
        if (!sayIfOffline()) onGet();
    };
}

void TaskSubmitUI::onPanelOpen() {
    panel->anchorToLeftBottom();
    Ref<Control> bgLayer = create<Control>();
    bgLayer->setName("bgLayer");
    bgLayer->setContentSize(getContentSize());
    addChild(bgLayer, -1);
    onTap(*bgLayer, [this] { onGet(); });
}

void TaskSubmitUI::onShow(std::vector<int> taskIds) {
    // Later steps look the ids up with at(), which needs an existing row.
    std::erase_if(taskIds, [](int taskId) { return !conf::task().find(taskId); });
    if (taskIds.empty()) return closeUI();
    uiManager().closeSilently(Screen::ItemTipUI);
    GuideInterface::endNpcWordUI();
    std::ranges::sort(taskIds);
    auto* main = findIf(taskIds, TaskLogic::checkIsMainTask);
    auto* finished = findIn(taskIds, TASK_STATE_FINISH_HAD_AWARD, stateAtNpc);
    // A main quest comes first, then a finished one, then the lowest id. Without a main quest, 30,
    // 12 and 21 are sorted to 12, 21, 30. If only 21 is finished, it is chosen; if none is, 12.
    taskId_ = main ? *main : finished ? *finished : taskIds.front();
    // Runs even if a list follows: it fills in the NPC and starts the countdown, which acts on the
    // quest chosen above if the player picks none.
    refreshTargetTaskInfo();
    if (taskIds.size() > 1) showOptions(taskIds);
    listen<Event::Disconnect>([this](const Event::Disconnect&) { after(0.5, [] { hideLeftView(); }); });
}

void TaskSubmitUI::onHide() {
    // Stopped so that the countdown can't call onGet() for a closed dialog.
    stopCountdown(*this);
    eventBus().dispatch(Event::MainSceneHideLeftView{true});
    uiManager().closeSilently(Screen::ItemTipUI);
}

// ---- several quests

void TaskSubmitUI::showOptions(const std::vector<int>& taskIds) {
    constexpr std::size_t maxOptions = 3;
    constexpr int textNew = 50157056, textUnderWay = 50157057, textDone = 50157058;
    task->setVisible(false);
    options->setVisible(true);
    // Goes over all three buttons, not just the quests, so that unused ones are hidden. Place 0 is
    // btnTask1. With two quests, btnTask3 disappears.
    for (std::size_t place = 0; place < maxOptions; ++place) {
        auto& button = *options->getChild<Button>("btnTask" + std::to_string(place + 1));
        button.setVisible(place < taskIds.size());
        if (place >= taskIds.size()) continue;
        int taskId = taskIds[place];
        TaskState state = stateAtNpc(taskId);
        int text = state == TASK_STATE_NOT_ACCEPT ? textNew : state == TASK_STATE_ACCEPT ? textUnderWay : textDone;
        button.setString(lang(text, conf::task().at(taskId).name));
        button.onClick = [this, taskId] { choose(taskId); };
    }
}

void TaskSubmitUI::choose(int taskId) {
    taskId_ = taskId;
    // A quest under way has nothing to accept or hand in, so the hero sets out at once. For the
    // others, the page opens and the countdown is set anew.
    if (stateAtNpc(taskId) == TASK_STATE_ACCEPT) onGet();
    else refreshTargetTaskInfo();
}

// ---- one quest

void TaskSubmitUI::refreshTargetTaskInfo() {
    constexpr int textAccept = 100533, textHandIn = 100540, textComplete = 70551;
    const TaskRow& row = conf::task().at(taskId_);
    options->setVisible(false);
    task->setVisible(true);
    updateContent(row);

    TaskState state = stateAtNpc(taskId_);
    int textDone = row.type == TaskType::TYPE_BRANCH ? textHandIn : textComplete;
    submit->setString(lang(state == TASK_STATE_NOT_ACCEPT ? textAccept
                           : state == TASK_STATE_ACCEPT   ? texts::go
                                                          : textDone));
    pointAtButton();
    hideLeftView();
    startCountdown();
}

void TaskSubmitUI::startCountdown() {
    constexpr int textSecondsLeft = 100603;
    setCountdown(*this, TaskDefine::TASK_SUBMIT_UI_DELAY, [this](int left) {
        if (left > 0) rtDelayTime->setString(std::to_string(left) + lang(textSecondsLeft));
        else closeAutomatically();
    });
}

// NPCs with the same figure have the same portrait.
void TaskSubmitUI::updateContent(const TaskRow& row) {
    const TaskAccept* accepted = taskInfo().getAccept(row.id);
    // An offer is made by the NPC who starts the quest; once it is accepted, the one who ends it
    // speaks. Without an NPC, the name is empty and the portrait hidden.
    const SceneNpc* speaker = accepted ? TaskLogic::getNpcConfig(row.end_npc_scene, row.end_npc)
                                       : TaskLogic::getNpcConfig(row.start_npc_scene, row.start_npc);
    namelabel->setString(speaker ? speaker->npctitle : "");
    npc->setVisible(speaker);
    if (speaker) showPicture(*npc, "ui/npc/" + std::to_string(speaker->typeeffid) + ".png");

    // A branch quest shows its description until it is finished, and even then if desc2 is empty.
    // Other types show desc2 in each state.
    bool isRequest = row.type == TaskType::TYPE_BRANCH && (!accepted || !accepted->isFinish || row.desc2.empty());
    contentlebel->setString(isRequest ? TaskLogic::getDescription(row.id) : row.desc2);
    // The awards come from the accept record, so an offer shows none and hides their heading.
    // flyAward() uses the cells kept here.
    awardCells_ = showIn(cellsOf(*awards, "awardimg"), accepted ? accepted->awardList : Awards());
    rewardTxt->setVisible(!awardCells_.empty());
    submit->clearPressEffect();
}

void TaskSubmitUI::pointAtButton() {
    constexpr int textTapHere = 70800, lastGuidedLevel = 49;
    uiManager().closeSilently(Screen::FunctionNoticeTipUI);
    const TaskGuideRow* guide = conf::guide().find(taskId_);
    // Level 49 can still get the arrow, level 50 can't.
    if (!guide || !guide->taskdialog || master().attributes().level > lastGuidedLevel) return;
    if (guide->taskdialog->value == 1 && TaskLogic::isMomentOf(guide->taskdialog->mode, GuideMoment::submitted)) {
        GuideInterface::createGuideArrow(*submit, lang(textTapHere), GUIDE_ARROW_DIR::RIGHT);
    }
}

// ---- leaving

// If the request is lost with the connection, the player talks to the NPC again.
static void speakAgain(int taskId) {
    const TaskRow& row = conf::task().at(taskId);
    // The accept record is read when this runs, not when the request was sent, so a quest that has
    // been accepted by then leads on to its goal.
    if (taskInfo().getAccept(taskId)) TaskLogic::gotoTask(taskId);
    else Task::gotoNpc(row.start_npc_scene, row.start_npc, taskId);
}

void TaskSubmitUI::submitTask() {
    const TaskAccept* accepted = taskInfo().getAccept(taskId_);
    // Nothing is sent for an unfinished quest, so the return also skips the report to pursuits().
    if (accepted && !accepted->isFinish) return TaskLogic::gotoTask(taskId_);
    if (accepted) {
        // The story goes on with the server's answer. Before it, the hero would talk about this quest again.
        if (TaskLogic::checkIsMainTask(taskId_)) taskInfo().setAutoNext(false);
        if (TaskLogic::isDaily(conf::task().at(taskId_).type)) network().sendMsg(CS_TASK_GET_AWARD{taskId_});
        else network().sendMsg(CS_TASK_SUBMIT{taskId_});
    } else if (taskInfo().getTrigger(taskId_)) {
        network().sendMsg(CS_TASK_ACCEPT{taskId_});
        if (!Task::isMainChapter()) taskInfo().setNextTaskId(taskId_);
    }
    // The callback holds a copy of the id and not the dialog, because onGet() closes the dialog
    // right after this.
    pursuits().report({.questId = taskId_, .goOn = [taskId = taskId_] { speakAgain(taskId); }});
}

// Without a connection the request would be lost, so the countdown starts again.
void TaskSubmitUI::closeAutomatically() {
    if (master().login().isReconnecting()) return startCountdown();
    onGet();
}

void TaskSubmitUI::onGet() {
    submitTask();
    GuideInterface::removeGuideArrow(submit.get());
    closeUI();
}

void TaskSubmitUI::checkClose() {
    const TaskRow& row = conf::task().at(taskId_);
    bool isOffer = !taskInfo().getAccept(taskId_);
    // The same choice of NPC as in updateContent(). An id or map of 0 counts as not near, so such
    // a quest closes the dialog wherever the player stands.
    int npcId = isOffer ? row.start_npc : row.end_npc, map = isOffer ? row.start_npc_scene : row.end_npc_scene;
    bool isNear = npcId != 0 && map != 0 && sceneProxy().isInNpcTalk(map, npcId);
    if (isNear && !sceneProxy().getPlayerIsDead()) return;
    if (stateAtNpc(taskId_) == TASK_STATE_FINISH_HAD_AWARD) taskInfo().setNextTaskId(taskId_);  // the hero comes back
    closeUI();
}

void TaskSubmitUI::flyAward() {
    Control* bag = BattleUIInterface::getBagButton();
    for (ItemGrid* cell : awardCells_) {
        if (bag && TaskLogic::isFlySubmitAward(cell->getTid())) cell->moveIcon(*bag);
    }
}
