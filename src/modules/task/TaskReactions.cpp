#include "modules/task/TaskReactions.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/scene/MainScene.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/convoy/Convoy.h"
#include "modules/dup/Dup.h"
#include "modules/festivalActivity/Fireworks.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Bag.h"
#include "modules/master/EscortState.h"
#include "modules/master/KeptOnReconnect.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Songs.h"
#include "modules/task/Task.h"
#include "modules/task/ui/TaskSubmitUI.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace Task {

using namespace TaskLogic;

static bool isDailyTask(std::optional<int> taskId) {
    const TaskRow* row = taskId ? conf::task().find(*taskId) : nullptr;
    return row && isDaily(row->type);
}

static void pursueSoon(int taskId) {
    mainScene().delayCall([taskId] { gotoTask(taskId); }, 0.5f);
}

// ---- a change of the quests

// After a cycle of a daily quest, the hero begins the next cycle. After the last one, he begins another daily quest.
static void goOnWithDaily(const Event::TaskUpdate& update) {
    std::optional<int> doing = taskInfo().getDoingTaskId();
    const TaskAccept* accepted = isDailyTask(doing) ? taskInfo().getAccept(*doing) : nullptr;
    bool isHeld = MapTypeUtil::isInDup() || EscortState::inConvoyOrGuard();  // the hero mustn't leave
    if (!accepted || isHeld) return;
    if (isDailyTaskTotalFinish(*doing)) {
        if (std::optional<int> next = getNextAcceptDailyTaskId()) gotoTask(*next);
        return;
    }
    auto previous = update.preTaskList.find(*doing);
    if (accepted->isFinish || previous == update.preTaskList.end() || !previous->second) return;
    const PreTask& before = *previous->second;
    if (before.cycle == std::int64_t(accepted->cycle) - 1 && before.autoTime == accepted->autoTime) gotoTask(*doing);
}

static void followDailyKinds(const Event::TaskUpdate& update) {
    for (const auto& [taskId, before] : update.preTaskList) {
        if (isDailyTask(taskId)) eventBus().dispatch(Event::TaskUIRefresh{conf::task().at(taskId).type});
        if (taskId == TaskDefine::BOUNTIY_TASK_ID && update.isAccept) pursueSoon(taskId);
    }
    goOnWithDaily(update);
}

static void tellDungeons() {
    const TaskAccept* main = taskInfo().getMainTask();
    bool hasPassed = main && main->isFinish && (main->asksFor(EVENT_DUP_MUTLI) || main->asksFor(EVENT_DUP_STORY));
    bool asksForWave = main && !main->isFinish && main->asksFor(EVENT_DUP_EXP);
    Dup::noteQuest(hasPassed, asksForWave ? main->goal()->total : 0);
}

static void markNpcs(const Event::TaskUpdate& update) {
    for (const auto& [taskId, before] : update.preTaskList) {
        const TaskRow* row = conf::task().find(taskId);
        if (row) sceneProxy().updateNpcStatus(row->end_npc);
    }
}

static void updateTrace(const Event::TaskUpdate& update) {
    static constexpr int leadToSwordPool[] = {20108, 40004, 20120, 20127, 20132, 31101};
    if (!uiManager().isUIOpened(Screen::BattleUI)) return;
    std::optional<int> toBeSeen;  // just finished or accepted
    for (const auto& [taskId, before] : update.preTaskList) {
        eventBus().dispatch(Event::TaskTraceUpdate{taskId});
        const TaskAccept* accepted = taskInfo().getAccept(taskId);
        if (!accepted && contains(leadToSwordPool, taskId)) {
            guideInfo().setSwordTaskInGuide(true);
            eventBus().dispatch(Event::TriggleMainTaskGuide{});
        }
        bool isJustFinished = accepted && accepted->isFinish && before && before->isFinish == false;
        if (!toBeSeen && (isJustFinished || update.isAccept)) toBeSeen = taskId;
    }
    if (toBeSeen) eventBus().dispatch(Event::TaskTraceJumpItem{*toBeSeen});
}

struct ChapterSong : KeptOnReconnect<ChapterSong> {
    Scope untilEnd;
};

// The chapter's scroll opens after the song, if there is one.
static void showChapterEnd(int taskId, float singing) {
    constexpr int shows = 2;
    for (int show = 0; singing > 0 && show < shows; ++show) FestivalInterface::playYanhuaEffect();
    for (const ChapterAwardRow& chapter : conf::chapter_award().rows()) {
        if (chapter.last_task != taskId) continue;
        auto unroll = [id = chapter.id] { uiManager().openUI(Screen::TaskChapterUI, id); };
        if (singing > 0) timers().after(kept<ChapterSong>().untilEnd, singing, unroll);
        else unroll();
    }
}

// A speech that was hidden by a window is outdated once the quest has changed.
static void endHiddenSpeech() {
    if (uiManager().isInAWindow()) GuideInterface::endNpcWordUI();
}

static void startGuide(int taskId, GuideMoment now) {
    noteAnnouncement(taskId, now);
    popUps().add({.inFights = true, .show = [=] { checkGuide(taskId, now); }});
}

// A quest may arrive finished. The function that comes with it is still announced.
static void startGuides(const Event::TaskUpdate& update) {
    for (const auto& [taskId, before] : update.preTaskList) {
        const TaskAccept* accepted = taskInfo().getAccept(taskId);
        if (update.isSubmit) {
            guideInfo().setGuide(false);
            endHiddenSpeech();
            noteAnnouncement(taskId, GuideMoment::submitted);
            popUps().add({.inFights = true, .show = [taskId] {
                float singing = checkGuide(taskId, GuideMoment::submitted);
                singSongOf(taskId);
                showChapterEnd(taskId, singing);
            }});
        } else if (accepted && before && before->isFinish != accepted->isFinish) {
            endHiddenSpeech();
            bool arrivesFinished = accepted->isFinish && !before->isFinish.has_value();
            if (arrivesFinished && !isGuidedToItsGoal(*accepted)) startGuide(taskId, GuideMoment::inProgress);
            startGuide(taskId, momentOf(accepted->isFinish));
        }
    }
}

// After the last kill, the hero fights on until the player taps the quest.
static void fightOn(const Event::TaskUpdate& update) {
    for (const auto& [taskId, before] : update.preTaskList) {
        const TaskAccept* accepted = taskInfo().getAccept(taskId);
        if (accepted && accepted->isFinish && !update.isInit && !checkIsMainTask(taskId)) pursuits().fightOn(taskId);
    }
}

static void onTaskUpdate(const Event::TaskUpdate& update) {
    onHook().setAutoStart(!isMainChapter());
    followDailyKinds(update);
    fightOn(update);
    tellDungeons();
    markNpcs(update);
    updateTrace(update);
    if (update.isInit) {
        resumeGuide();
        repeatAnnouncement();
    } else {
        startGuides(update);
    }
}

// ---- coming into the world

struct Entrance : NewAtLogin {
    bool isFlying = false;
};

// Called even if a lost connection interrupts the flight.
static void endEntrance() {
    if (!kept<Entrance>().isFlying) return;
    kept<Entrance>().isFlying = false;
    GuideInterface::continueRunTask();
    eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
    BattleUIInterface::showTask();
}

// A new character flies into the village.
static void onMainPlayerInited(const Event::MainPlayerInited&) {
    if (!master().login().isCreatePlayer) return;
    master().login().isCreatePlayer = false;
    eventBus().dispatch(Event::ShrinkAllLayerEvent{.isNotNeedMoveAct = true});
    BattleUIInterface::hideTask();
    kept<Entrance>().isFlying = true;
    sceneProxy().playerFlyIntoMap(endEntrance);
    const TaskAccept* main = taskInfo().getMainTask();
    if (main) checkGuide(main->taskId, momentOf(main->isFinish));
}

// ---- changes of map

static bool isDungeon(int mapId) {
    using namespace BattleDefine;
    const SceneRow* map = conf::scene().find(mapId);
    return map && (map->maptype == MAP_TYPE_DUPLICATE || map->maptype == MAP_TYPE_CROSS_MUL_DUPLICATE ||
                   map->maptype == MAP_TYPE_GUILD_DUPLICATE);
}

static void endTalk() {
    if (auto* dialog = uiManager().opened<TaskSubmitUI>()) dialog->checkClose();
}

// Before and after a dungeon, the quest may open its page again, even if the player closed it. In the first chapters, a
// finished quest also continues after the dungeon. An unfinished one doesn't: it would lead straight back.
static void onMapChangeEnd(const Event::MapChangeEnd& change) {
    if (change.isReturn() || !(isDungeon(change.oldMapId) || isDungeon(change.sceneId))) return;
    taskInfo().setPageShownFor(0);
    const TaskAccept* main = taskInfo().getMainTask();
    bool goesOn = isDungeon(change.oldMapId) && isMainChapter() && main && main->isFinish && !pursuits().blocksQuests();
    if (goesOn) taskInfo().setNextTaskId(main->taskId);
}

// Stops the quest, because it would lead the player straight back into the dungeon.
static void onDupGivenUp(const Event::DupGivenUp&) { taskInfo().setAutoNext(false); }

// ---- the player's actions

static void onWindow(const Event::HideViewInMainUI& covered) {
    if (covered.flag && UserAction::isCurrent()) cancelNextPage();
}

// If the player goes somewhere himself, a waiting main quest doesn't take him away from there.
static void onPlayerMoveToStart(const Event::PlayerMoveToStart& start) {
    if (start.byAutoFight) return;
    taskInfo().setAutoNext(false);
    if (start.autoFind) GuideInterface::stopAwaitingTouch();
    if (start.autoFind && UserAction::isCurrent() && !isAtMainTask()) taskInfo().hasOtherPlans = true;
}

// Reacts in the next frame, so that other features can open their windows for this NPC first.
static void onNPCClicked(const Event::NPCClicked& talk) {
    int comesFor = taskInfo().getDoingTaskId().value_or(0);
    mainScene().delayCall([=] { checkTalkNpc(talk.npcId, comesFor); }, 0);
}

// After the reconnect, the quest's page or dungeon may be gone: then the quest continues.
static void onDisconnect(const Event::Disconnect&) {
    TaskInfo& info = taskInfo();
    const TaskAccept* main = info.getMainTask();
    bool isInItsDungeon = main && main->goal() && main->goal()->mapId == master().getCurMapId();
    bool isOnItsPage = info.pageShownFor() != 0 && (uiManager().isInAWindow() || MapTypeUtil::isInDup());
    if (isOnItsPage || (MapTypeUtil::isInDup() && isInItsDungeon)) info.setAutoNext(true);
    endEntrance();
}

// The main quest doesn't continue if the player has chosen something else himself, such as auto-fight.
static void onMainQuestGoesOn(const Event::MainQuestGoesOn& event) {
    if (pursuits().blocksQuests() || taskInfo().hasOtherPlans) return;
    std::optional<int> mainTask = taskInfo().getMainTaskId();
    if (event.atOnce && mainTask) return gotoTask(*mainTask);
    taskInfo().setAutoNext(true);
}

// The last main quest of chapter 1 waits until the player wears the reforged sword.
static void onNewlyWorn(const Event::NewlyWorn& piece) {
    if (piece.itemTId == TaskDefine::CHAPTER1_WEAPON) taskInfo().setChapterAwardUIOpen(true);
}

void addReactions(Client& client) {
    client.hear<Event::Frame>([](auto&) {
        checkAutoNext();
        checkFreeAutoTask();
    });
    client.hear(onMainQuestGoesOn);
    client.hear(onNewlyWorn);
    client.hear(onTaskUpdate);
    client.hear<Event::MapChange>([](auto&) { endTalk(); });
    client.hear<Event::PlayerDead>([](auto&) { endTalk(); });
    client.hear(onMapChangeEnd);
    client.hear(onDupGivenUp);
    client.hear(onDisconnect);
    client.hear(onNPCClicked);
    client.hear(onPlayerMoveToStart);
    client.hear(onWindow);
    client.hear(onMainPlayerInited);
}

}
