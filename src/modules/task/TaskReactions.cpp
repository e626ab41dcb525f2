// Joins the quests to the world: what follows from each of their changes, and what the player's doings mean for them.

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
#include "modules/master/Errand.h"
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

// One cycle leads to the next, and the last to the next kind.
static void goOnWithDaily(const Event::TaskUpdate& update) {
    std::optional<int> doing = taskInfo().getDoingTaskId();
    const TaskAccept* accepted = isDailyTask(doing) ? taskInfo().getAccept(*doing) : nullptr;
    bool isHeld = MapTypeUtil::isInDup() || Errand::inConvoyOrGuard();  // he couldn't go, and hasn't asked to
    if (!accepted || isHeld) return;
    if (isDailyTaskTotalFinish(*doing)) {
        if (std::optional<int> next = getNextAcceptDailyTaskId()) gotoTask(*next);
        return;
    }
    auto named = update.preTaskList.find(*doing);
    if (accepted->isFinish || named == update.preTaskList.end() || !named->second) return;
    const PreTask& before = *named->second;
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
    Dup::flags().hasServedTheStory =
        main && main->isFinish && (main->asksFor(EVENT_DUP_MUTLI) || main->asksFor(EVENT_DUP_STORY));
    if (main && !main->isFinish && main->asksFor(EVENT_DUP_EXP)) dupInfo().dupExpEndWave = main->goal()->total;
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
    std::optional<int> toBeSeen;  // he has just finished it, or taken it on
    for (const auto& [taskId, before] : update.preTaskList) {
        eventBus().dispatch(Event::TaskTraceUpdate{taskId});
        const TaskAccept* accepted = taskInfo().getAccept(taskId);
        if (!accepted && std::ranges::count(leadToSwordPool, taskId)) {
            moduleInfo<GuideInfo>().setSwordTaskInGuide(true);
            eventBus().dispatch(Event::TriggleMainTaskGuide{});
        }
        bool isJustFinished = accepted && accepted->isFinish && before && before->isFinish == false;
        if (!toBeSeen && (isJustFinished || update.isAccept)) toBeSeen = taskId;
    }
    if (toBeSeen) eventBus().dispatch(Event::TaskTraceJumpItem{*toBeSeen});
}

// A song that ends the chapter is heard out first, under fireworks.
static void showChapterEnd(int taskId, float singing) {
    constexpr int shows = 2;
    for (int show = 0; singing > 0 && show < shows; ++show) FestivalInterface::playYanhuaEffect();
    for (const ChapterAwardRow& chapter : conf::chapter_award().rows()) {
        if (chapter.last_task != taskId) continue;
        auto unroll = [id = chapter.id] { uiManager().openUI(Screen::TaskChapterUI, id); };
        if (singing > 0) mainScene().delayCall(unroll, singing);
        else unroll();
    }
}

// Who was speaking when the player opened a window wouldn't go on with what has been done meanwhile.
static void forgetHiddenWords() {
    if (uiManager().isInAWindow()) GuideInterface::endNpcWordUI();
}

static void startGuides(const Event::TaskUpdate& update) {
    for (const auto& [taskId, before] : update.preTaskList) {
        const TaskAccept* accepted = taskInfo().getAccept(taskId);
        if (update.isSubmit) {
            moduleInfo<GuideInfo>().setGuide(false);
            forgetHiddenWords();
            noteAnnouncement(taskId, true, true);
            popUps().add({.show = [taskId] {
                float singing = checkGuide(taskId, true, true);
                singSongOf(taskId);
                showChapterEnd(taskId, singing);
            }});
        } else if (accepted && before && before->isFinish != accepted->isFinish) {
            forgetHiddenWords();
            noteAnnouncement(taskId, false, accepted->isFinish);
            popUps().add({.show = [taskId, isFinish = accepted->isFinish] { checkGuide(taskId, false, isFinish); }});
        }
    }
}

static void onTaskUpdate(const Event::TaskUpdate& update) {
    onHook().setAutoStart(!isMainChapter());
    followDailyKinds(update);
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

struct Entrance {
    bool isFlying = false;
};

// Also when a lost connection cuts the flight short.
static void endEntrance() {
    if (!untilConnect<Entrance>().isFlying) return;
    untilConnect<Entrance>().isFlying = false;
    GuideInterface::continueRunTask();
    eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
    BattleUIInterface::showTask();
}

// A new character flies into the village, with nothing of the main screen in the way.
static void onMainPlayerInited(const Event::MainPlayerInited&) {
    if (!master().login().isCreatePlayer) return;
    master().login().isCreatePlayer = false;
    eventBus().dispatch(Event::ShrinkAllLayerEvent{.isNotNeedMoveAct = true});
    BattleUIInterface::hideTask();
    untilConnect<Entrance>().isFlying = true;
    sceneProxy().playerFlyIntoMap(endEntrance);
    const TaskAccept* main = taskInfo().getMainTask();
    if (main) checkGuide(main->taskId, false, main->isFinish);
}

// ---- changes of map

static bool isDungeon(int mapId) {
    using namespace BattleDefine;
    const SceneRow* map = conf::scene().find(mapId);
    return map && (map->maptype == MAP_TYPE_DUPLICATE || map->maptype == MAP_TYPE_CROSS_MUL_DUPLICATE ||
                   map->maptype == MAP_TYPE_GUILD_DUPLICATE);
}

static void onMapChange(const Event::MapChange&) {
    if (auto* dialog = uiManager().opened<TaskSubmitUI>()) dialog->checkClose();
}

// After a run his quest leads him to the next one, though he has closed its page before. The first chapters go on by
// themselves where it has fulfilled his quest: who lost, or left early, would only be led straight back in.
static void onMapChangeEnd(const Event::MapChangeEnd& change) {
    if (change.isReturn() || !(isDungeon(change.oldMapId) || isDungeon(change.sceneId))) return;
    taskInfo().setPageShownFor(0);
    const TaskAccept* main = taskInfo().getMainTask();
    bool goesOn =
        isDungeon(change.oldMapId) && isMainChapter() && main && main->isFinish && !pursuits().keepsFromQuests();
    if (goesOn) taskInfo().goOnWith(main->taskId);
}

// Else his quest would lead him straight back in.
static void onDupGivenUp(const Event::DupGivenUp&) { taskInfo().setAutoNext(false); }

// ---- the player's doings

static void onWindow(const Event::HideViewInMainUI& covered) {
    if (covered.flag && UserAction::isCurrent()) openNoPageAfterHis();
}

// Where he has been sent he stays: what his main quest waited for until now no longer takes him away.
static void onPlayerMoveToStart(const Event::PlayerMoveToStart& start) {
    if (start.byAutoFight) return;
    taskInfo().setAutoNext(false);
    if (start.autoFind) GuideInterface::stopAwaitingTouch();
}

// A moment later: the features whose folk these are open their windows first.
static void onNPCClicked(const Event::NPCClicked& talk) {
    int comesFor = taskInfo().getDoingTaskId().value_or(0);
    mainScene().delayCall([=] { checkTalkNpc(talk.npcId, comesFor); }, 0);
}

static void onPlayerDead(const Event::PlayerDead&) { uiManager().closeUI(Screen::TaskSubmitUI, true); }

// What he was at for a quest in a window, in a talk or in a dungeon may be gone when he is back: then the quest goes on.
static void onDisconnect(const Event::Disconnect&) {
    TaskInfo& info = taskInfo();
    const TaskAccept* main = info.getMainTask();
    bool isInItsDungeon = main && main->goal() && main->goal()->mapId == master().getCurMapId();
    bool isOnItsPage = info.pageShownFor() != 0 && (uiManager().isInAWindow() || MapTypeUtil::isInDup());
    if (isOnItsPage || (MapTypeUtil::isInDup() && isInItsDungeon)) info.setAutoNext(true);
    endEntrance();
}

// Whose hunt has just fulfilled his quest is taken on by the next one; whom only a show has held up hunts on.
static void onMainQuestGoesOn(const Event::MainQuestGoesOn& wish) {
    if (pursuits().keepsFromQuests()) return;
    std::optional<int> mainTask = taskInfo().getMainTaskId();
    if (wish.atOnce && mainTask) return gotoTask(*mainTask);
    taskInfo().setAutoNext(true);
}

// He sees the first chapter's prize at last.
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
    client.hear(onMapChange);
    client.hear(onMapChangeEnd);
    client.hear(onDupGivenUp);
    client.hear(onDisconnect);
    client.hear(onNPCClicked);
    client.hear(onPlayerMoveToStart);
    client.hear(onWindow);
    client.hear(onPlayerDead);
    client.hear(onMainPlayerInited);
}

}
