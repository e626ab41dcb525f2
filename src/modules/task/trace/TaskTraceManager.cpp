/*
 * Runs the quest panel: it opens and closes it, fills it, and points an arrow at the main quest.
 * build connects taps and events, most of which end in updateTask, in zoomTask or in the guide
 * methods. updateTask chooses between the chapter card and the list of rows, and other methods
 * read that choice back from the visibility of these nodes. isBrowsed_ tells that the player has
 * scrolled the list, and hasWaitedForLevel_ that the first quest has been waiting for a level;
 * both influence when the main quest is pointed out.
 */
#include "modules/task/trace/TaskTraceManager.h"

#include "config/SystemParamRow.h"
#include "core/frames/TracePanel.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/LeftPanels.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerState.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"
#include "platform/base/Change.h"

static constexpr int textQuests = 100092;
// Keys of the system parameters that hold the first and last level at which the list's main quest
// is pointed out.
static constexpr int guidedFromLevelParam = 268, guidedUntilLevelParam = 269;
// No member holds the arrow. Whether there is one is found out by looking for this name among the
// children of task.
static constexpr const char* arrowNode = "guideArrowNode";

static void followChapter() {
    std::optional<int> mainTask = taskInfo().getMainTaskId();
    if (mainTask && TaskLogic::isTaskChapter(*mainTask)) TaskLogic::gotoTask(*mainTask);
}

void TaskTraceManager::build() {
    // Both buttons get the same handler, which turns the panel to the opposite of its current
    // state.
    for (Button* zoom : {taskzoomshow.get(), taskzoomhide.get()}) {
        makeHudButton(*zoom, [this] { zoomTask(isTaskShow_ != true, Motion::animated); });
    }
    taskzoomshow->adjustTouchBox(2, 0, 16, 5);
    taskzoomhide->adjustTouchBox(0, 6, 30, 6);
    onTap(*taskTitle, [this] {
        // for a new player, the title is the main quest's name
        if (chapter->isVisible() && !Task::hasTaskUI()) followChapter();
        else Task::openTaskUI();
    });

    list->isClickThrough = list->inner().isClickThrough = true;
    list->setItemInterval(0);
    list->setTopInterval(0);
    list->setBottomInterval(0);
    list->setHideInvisible(true);
    // The arrow's position is worked out once, when it is created, so it would stay behind when
    // the rows scroll away.
    list->on<Event::ScrollEvent>([this](const Event::ScrollEvent& scroll) {
        if (scroll.etype != ScrollKind::began) return;
        removeTaskGuideArrow();
        isBrowsed_ = true;
    });

    auto& card = *chapter->getChild<Control>("bg");
    for (const char* text : {"desInfo", "contenttxt", "taskchapter"}) chapter->getChild(text)->touchEnabled = false;
    onTap(card, followChapter);
    // Moves are ignored, so the highlight lasts while the finger slides. Phases other than the
    // start and moves clear it.
    card.on<Event::TouchEvent>([&card](const Event::TouchEvent& event) {
        if (event.touch.etype != TouchPhase::moved)
            card.shader(event.touch.etype == TouchPhase::began ? Shader::SHADER_TYPE_HIGHLIGHT : "");
    });
    listenToQuests();
}

void TaskTraceManager::listenToQuests() {
    listen<Event::TaskListRefresh, Event::FirstChargeRefresh>(&TaskTraceManager::updateTask);
    listen<Event::TaskTraceUpdate>([this](auto& change) { onTaskUpdateHandler(change.taskId); });
    // The event is copied into the delayed call, because the reference may no longer be valid when
    // that runs.
    listen<Event::TaskTraceJumpItem>([this](auto& jump) { after(0.2, [this, jump] { jumpTaskItem(jump.taskId); }); });
    listen<Event::TaskTraceZoomShow>(
        [this](auto& wish) { zoomTask(true, wish.noAct ? Motion::none : Motion::animated); });
    listen<Event::TaskTraceZoomHide>(
        [this](auto& wish) { zoomTask(false, wish.noAct ? Motion::none : Motion::animated); });
    listen<Event::TaskTraceDirectlyHide>([](auto&) { BattleUIInterface::hideTask(); });
    listen<Event::TaskTraceDirectlyShow>([](auto&) { BattleUIInterface::showTask(); });

    listen<Event::MapChangeBegin, Event::StopMainTaskGuide>(&TaskTraceManager::removeTaskGuideArrow);
    listen<Event::MapChangeEnd>(&TaskTraceManager::onCheckMainTaskGuide);
    // Checked once a second, since the player may set out for the main quest without any of the
    // events above.
    every(1, [this] { endNeedlessGuide(); });
    // The guide depends on a range of levels, so a new level can bring the player into it.
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::level)) onCheckMainTaskGuide();
    });
    listen<Event::TaskUpdate>([this](const Event::TaskUpdate& update) {
        if (update.isSubmit) removeTaskGuideArrow();
    });
    listen<Event::TriggleMainTaskGuide>([this](auto&) {
        // An activity's panel may hide the card. If the player turns back to the panel, it stays.
        auto* panels = hudPiece<LeftPanels>();
        // Visible here means only that updateTask chose the card over the list; another panel can
        // still be turned in front of it.
        bool isHidden = chapter->isVisible() && panels && panels->turnButton();
        if (isHidden && changeTo(broughtForward_, taskInfo().getMainTaskId())) panels->turnTo(nullptr);
        isBrowsed_ = false;  // the story can't continue without the player
        bool pointsAlready = chapter->isVisible() && task->getChild(arrowNode);
        // An arrow at the card is left as it is. One at a row is made anew below, which also
        // restarts its countdown.
        if (pointsAlready) return;
        // Unlike the arrow at a row, this one gets no countdown and stays until something else
        // removes it.
        if (chapter->isVisible()) pointAt(*chapter->getChild<Control>("bg"), GUIDE_ID::MAIN_TASK_GUIDE);
        else if (checkPreOtherMainTaskGuide()) doOtherMainTaskGuide();
    });
}

void TaskTraceManager::refresh() {
    if (!isTaskShow_) zoomTask(true, Motion::none);
    updateTask();
}

// Shows either the panel, or the button that opens it.
void TaskTraceManager::zoomTask(bool show, Motion how) {
    // Sent even if the panel is already in the wanted state, as the test comes after it.
    eventBus().dispatch(Event::FuncnoticeRefresh{});
    if (isTaskShow_ == show) return;
    // Changed before the event goes out, so a listener that asks for the same state again gets no
    // second animation.
    isTaskShow_ = show;
    eventBus().dispatch(Event::TaskTraceZoomAct{show});
    // The two nodes move in opposite directions: when the panel comes in, taskzoomhide goes out,
    // and the other way round. Each moves by its own width.
    for (auto [node, in] : {std::pair<Control*, bool>(task.get(), show), {taskzoomhide.get(), !show}}) {
        traceAction(*node, in, node->getContentSize().width, how);
    }
}

// ---- the contents

void TaskTraceManager::updateTask() {
    // The two ids are used for different things: lastMainTask decides whether the card is shown,
    // while mainTask supplies its contents and the title. If only mainTask is missing, card and
    // title keep their old contents.
    std::optional<int> mainTask = taskInfo().getMainTaskId(), lastMainTask = taskInfo().getCurMainTaskId();
    bool isChapter = lastMainTask && TaskLogic::isTaskChapter(*lastMainTask);
    chapter->setVisible(isChapter);
    // Has to be set before updateTaskList, because firstRow finds nothing in a hidden list.
    list->setVisible(!isChapter);
    if (!isChapter) updateTaskList();
    else if (mainTask) rowOf<ChapterCard>(*chapter).show(*mainTask);

    const TaskRow* mainRow = mainTask ? conf::task().find(*mainTask) : nullptr;
    if (mainRow) lblTitle->setString(isChapter ? mainRow->name : lang(textQuests));
    // The first check waits until here, as it needs the rows to be filled. The flag is cleared at
    // once, so later updates don't repeat it.
    if (std::exchange(isFirstUpdate_, false)) onCheckMainTaskGuide();
}

void TaskTraceManager::updateTaskList() {
    std::vector<TraceEntry> entries = traceEntries();
    // Rows below this count already have their handlers. If the list grows from 3 to 5, only rows
    // 4 and 5 get them; otherwise one tap would be handled several times.
    int known = list->getItemNum();
    list->setItemNum(int(entries.size()));
    for (int number = 1; number <= list->getItemNum(); ++number) {
        auto& node = static_cast<Control&>(*list->getItem(number));
        TraceRow& row = rowOf<TraceRow>(node);
        row.show(node, entries[std::size_t(number - 1)]);
        if (number <= known) continue;
        node.on<Event::TouchEvent>([&row](const Event::TouchEvent& event) {
            if (event.touch.etype != TouchPhase::moved) row.showPressed(event.touch.etype == TouchPhase::began);
        });
        // The handler reads the entry from the row at the time of the tap, so it stays right when
        // the row is given another entry.
        onTap(node, [this, &row] {
            isBrowsed_ = false;
            // Must be asked before the effect is hidden. A tap on the blinking row settles the
            // matter, so the next update doesn't make it blink again.
            if (row.mainTaskEffect->isVisible()) hasWaitedForLevel_ = false;
            row.mainTaskEffect->setVisible(false);
            followTraceEntry(row.entry);
        });
    }

    TraceRow* first = firstRow();
    if (!first) return;
    // While the first quest waits for a level, the flag is set but nothing blinks. Once it no
    // longer waits, the row blinks and the arrow follows half a second later. The flag stays set
    // until the blinking row is tapped.
    if (first->waitsForLevel()) hasWaitedForLevel_ = true;
    bool asksForAttention = hasWaitedForLevel_ && !first->waitsForLevel();
    first->mainTaskEffect->setVisible(asksForAttention);
    if (!asksForAttention) return;
    after(0.5, [this] {
        // Asked only after the delay, as the player may have started on the main quest meanwhile.
        if (!TaskLogic::isAtMainTask()) doOtherMainTaskGuide();
    });
}

// If a quest has only made progress, only its own row is updated.
void TaskTraceManager::onTaskUpdateHandler(int taskId) {
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    // The card has no rows to update singly, and a finished quest can change the list, so both
    // need the full update.
    if (chapter->isVisible() || (accepted && accepted->isFinish)) return updateTask();
    if (!accepted || TaskLogic::isLevelMainTask(taskId)) {
        after(0.1, [this] { updateTask(); });
        return;
    }
    // The full update also covers a quest that has no row yet.
    if (Control* row = getTaskItem(taskId)) rowOf<TraceRow>(*row).show(*row, taskId);
    else updateTask();
}

// Null for an empty list and also while the chapter card is shown, so callers must test the
// result.
TraceRow* TaskTraceManager::firstRow() const {
    return list->isVisible() && list->getItemNum() > 0 ? &rowOf<TraceRow>(*list->getItem(1)) : nullptr;
}

Control* TaskTraceManager::getTaskItem(int taskId) const {
    if (!list->isVisible()) return nullptr;
    for (const Ref<DisplayObject>& item : list->getItems()) {
        TraceRow& row = rowOf<TraceRow>(*item);
        // An offer never matches here, even if its number equals the quest id, because the two are
        // different alternatives of the variant.
        if (row.entry == TraceEntry(taskId)) return row.node;
    }
    return nullptr;
}

void TaskTraceManager::jumpTaskItem(int taskId) {
    Control* row = getTaskItem(taskId);
    for (int number = 1; number <= list->getItemNum(); ++number) {
        // If the quest has no row, the pointer is null and no item matches, so the list stays
        // where it is.
        if (list->getItem(number) != row) continue;
        if (number > 1) removeTaskGuideArrow();  // the list scrolls, so the arrow would no longer point at its row
        list->jumpToItem(number);
    }
}

// ---- pointing at the main quest

bool TaskTraceManager::checkPreOtherMainTaskGuide() const {
    std::int64_t level = master().attributes().level;
    // Both ends belong to the range: with bounds 10 and 20, levels 10 and 20 are still guided.
    bool isGuidedLevel =
        level >= conf::systemParam(guidedFromLevelParam) && level <= conf::systemParam(guidedUntilLevelParam);
    return firstRow() && isGuidedLevel && !master().state().hasPoolAward;
}

// Decides whether the guide may start by itself. The TriggleMainTaskGuide event bypasses the
// checks after the first one.
void TaskTraceManager::onCheckMainTaskGuide() {
    if (!checkPreOtherMainTaskGuide() || taskInfo().takeSkippedGuide()) return;
    if (sceneProxy().playerIsAutoFindPath() || sceneProxy().playerIsChangeMapIng()) return;
    if (TaskLogic::isAtMainTask()) return;
    // A single accepted daily quest is enough to keep the guide from starting here.
    for (const auto& [taskId, accepted] : taskInfo().getAcceptList()) {
        const TaskRow* row = conf::task().find(taskId);
        if (row && row->type == TaskType::TYPE_DAILY) return;
    }
    if (currentMapType() == BattleDefine::MAP_TYPE_NORMAL) doOtherMainTaskGuide();
}

// After the end of the story, the first row is another kind of quest.
void TaskTraceManager::doOtherMainTaskGuide() {
    TraceRow* first = firstRow();
    const int* taskId = first ? std::get_if<int>(&first->entry) : nullptr;
    const TaskRow* quest = taskId ? conf::task().find(*taskId) : nullptr;
    // A player who has scrolled away from the top is not pulled back. Tapping a row or the
    // TriggleMainTaskGuide event lifts this by clearing isBrowsed_.
    if (!quest || quest->type != TaskType::TYPE_MAIN || (isBrowsed_ && !list->isTop())) return;
    // Must come before pointAt, which measures where the row is at that moment.
    list->jumpToTop();
    if (!first->waitsForLevel()) first->mainTaskEffect->setVisible(true);
    pointAt(*first->node, first->waitsForLevel() ? GUIDE_ID::SWORDPOOL_TASK_GUIDE : GUIDE_ID::MAIN_TASK_GUIDE);
    constexpr int secondsToNotice = 10;  // then the player goes on with what he is doing, such as a fight
    // pointAt has just added this node, so the lookup succeeds. Since the countdown is set on the
    // arrow's own node, each new arrow starts with the full ten seconds.
    setCountdown(*task->getChild(arrowNode), secondsToNotice, [this](int left) {
        if (left == 0) removeTaskGuideArrow();
    });
}

// The arrow is a child of a node outside the list, as the list would clip it.
void TaskTraceManager::pointAt(Control& quest, int guideId) {
    // Keeps to one arrow at a time, as the lookup by name expects.
    removeTaskGuideArrow();
    Ref<Control> holder = create<Control>();
    holder->setName(arrowNode);
    // The row and the arrow have different parents, so the point goes through world coordinates
    // into those of task.
    holder->setPosition(task->convertToNodeSpace(quest.convertToWorldSpace(quest.rightInner())));
    task->addChild(holder);
    GuideInterface::doGuide(holder.get(), guideId, 1, {.pressed = &quest});
}

// Removes the arrow while the player is pursuing the main quest.
void TaskTraceManager::endNeedlessGuide() {
    if (!task->getChild(arrowNode) || !TaskLogic::isAtMainTask()) return;
    removeTaskGuideArrow();
    if (TraceRow* first = firstRow()) first->mainTaskEffect->setVisible(false);
}

// Can be called when there is no arrow; the sword pool mark in guideInfo is then left alone too.
void TaskTraceManager::removeTaskGuideArrow() {
    auto holder = task->getChild<Control>(arrowNode);
    if (!holder) return;
    // The guide is told while the holder is still attached, and only then is the node taken out.
    GuideInterface::removeGuideArrow(holder);
    holder->removeFromParent();
    guideInfo().setSwordTaskInGuide(false);
}
