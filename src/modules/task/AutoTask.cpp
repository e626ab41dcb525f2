// How the player pursues quests automatically: the way to each goal, and when quests continue without a touch.

#include "config/DupRow.h"
#include "config/SceneRow.h"
#include "core/base/UserAction.h"
#include "core/net/Network.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupTeam.h"
#include "modules/equip/Equip.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/Guild.h"
#include "modules/master/Bag.h"
#include "modules/master/EscortState.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/master/PlayerState.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"
#include "platform/base/Change.h"
#include "qkgame/Pursuits.h"
#include "qkgame/define/MoveDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/MonsterVo.h"

namespace TaskLogic {

// ---- ways

static bool shouldFlyTo(int mapId) { return mapId != master().getCurMapId() || PlayerChecks::checkCanFly(); }

// If the player has tapped, he should see the way and the fight.
static void closeWindowsAfterATap() {
    if (UserAction::isCurrent()) uiManager().closeWindows();
}

void walkToNpc(int mapId, int npcId) {
    if (!getNpcConfig(mapId, npcId)) return;
    closeWindowsAfterATap();
    sceneProxy().talkNpc(mapId, npcId, shouldFlyTo(mapId));
}

bool mayLeaveOrSay(int mapId) {
    if (EscortState::inConvoyOrGuard()) {
        refuse(texts::notWhileEscorting);
        return false;
    }
    if (MapTypeUtil::isInOpenWorld() || mapId == master().getCurMapId()) return true;
    refuse(texts::cannotGoFromHere);
    return false;
}

static void setOut(int mapId, Vec2 place, bool fly, Call<void()> onArrive) {
    closeWindowsAfterATap();
    sceneProxy().resetPlayerTargetId();
    sceneProxy().playerMoveTo(mapId, place, {.fly = fly, .onArrive = std::move(onArrive)});
}

// Gathering uses auto-fight, but doesn't count as fighting.
static void goAfter(const TaskContent& goal, HookTarget wanted) {
    if (!conf::scene().find(goal.mapId)) return warnOnce("a quest leads to no map " + std::to_string(goal.mapId));
    if (!mayLeaveOrSay(goal.mapId)) return;
    setOut(goal.mapId, {float(goal.x), float(goal.y)}, shouldFlyTo(goal.mapId),
           [wanted] { onHook().startOnHook(0, {wanted}, wanted.kind != ObjectType::Collect); });
}

bool hunt(int monsterTid, int mapId, Vec2 place) {
    if (!mayLeaveOrSay(mapId)) return false;
    setOut(mapId, place, true, [monsterTid] { onHook().startOnHook(0, {{ObjectType::Monster, monsterTid}}); });
    return true;
}

bool gotoMonsterOnHook() {
    const MonsterGuajiRow* target = taskInfo().getMonsterOnHookConfig();
    if (target) hunt(target->monster_id, target->mapid, {float(target->x), float(target->y)});
    return target;
}

void enterDup(int dupId) {
    constexpr bool isGuided = true;
    Dup::RequsetJoinDup(dupId, isGuided);
}

static void enterDupOfMap(int mapId) {
    if (std::optional<int> dupId = Dup::getDupIdByMapId(mapId)) enterDup(*dupId);
    else warnOnce("a quest leads to map " + std::to_string(mapId) + ", which is no dungeon's");
}

// ---- pursuing a quest

static bool isOfMapType(int mapId, BattleDefine::MapType type) {
    const SceneRow* map = conf::scene().find(mapId);
    return map && map->maptype == type;
}

static bool isKillGoal(const TaskContent& goal) {
    return goal.contentType == EVENT_KILL || goal.contentType == EVENT_NEWGUIDE_DUP;
}

static bool isGathering(int thing) {
    auto* target = dynamic_cast<MonsterVo*>(sceneProxy().getPlayerTarget());
    return sceneProxy().getPlayerIsCollecting() && target && target->getConfig().id == thing;
}

static bool isHuntingFor(const TaskContent& goal) {
    int target = isKillGoal(goal) ? goal.target : 0;
    return onHook().getIsAutoBattle() && onHook().getTargetMonTid() == target && goal.mapId == master().getCurMapId();
}

// Another tap on the quest doesn't interrupt the player. Nor does the next cycle of a daily quest, as its monsters are
// the same.
static bool isAlreadyPursuing(const TaskAccept& accepted) {
    const TaskContent* goal = accepted.goal();
    if (accepted.isFinish || !goal || taskInfo().getDoingTaskId() != accepted.taskId) return false;
    return goal->contentType == EVENT_COLLECT ? isGathering(goal->target) : isHuntingFor(*goal);
}

static void goAndKill(const TaskContent& goal) {
    bool isElsewhere = goal.mapId != master().getCurMapId();
    if (isOfMapType(goal.mapId, BattleDefine::MAP_TYPE_NORMAL)) goAfter(goal, {ObjectType::Monster, goal.target});
    else if (isOfMapType(goal.mapId, BattleDefine::MAP_TYPE_DUPLICATE) && isElsewhere) enterDupOfMap(goal.mapId);
}

static bool isDoneOnAPage(const TaskContent& goal) {
    constexpr int types[] = {EVENT_DUP_EXP,   EVENT_DUP_STRESS, EVENT_DUP_STORY,   EVENT_DUP_ADVANCE,
                             EVENT_DUP_MUTLI, EVENT_GUILD,      EVENT_STRENGTHEN_N};
    return contains(types, goal.contentType);
}

// The list of team dungeons opens at the hardest one of this level.
static std::optional<int> levelOfDup(int dupId) {
    const DupRow* row = conf::duplicate().find(dupId);
    return row ? std::optional(row->enter_lev) : std::nullopt;
}

static void pursueGoal(const TaskContent& goal) {
    switch (goal.contentType) {
    case EVENT_KILL:
    case EVENT_NEWGUIDE_DUP: goAndKill(goal); break;
    case EVENT_COLLECT: goAfter(goal, {ObjectType::Collect, goal.target}); break;
    case EVENT_KILL_LEVEL: goAfter(goal, {}); break;
    case EVENT_DUP_EXP: Dup::ShowDupByType(DupType::EXP); break;
    case EVENT_DUP_STRESS: Dup::ShowDupByType(DupType::STRESS); break;
    case EVENT_DUP_STORY: Dup::ShowDupByType(DupType::STORY); break;
    case EVENT_DUP_ADVANCE: Dup::ShowDupByType(DupType::ADVANCE); break;
    case EVENT_DUP_MUTLI: Dup::ShowDupByType(DupType::MATCH, levelOfDup(goal.target)); break;
    case EVENT_STRENGTHEN_N: EquipInterface::openEquipUI(EquipPage::strength, goal.target); break;
    case EVENT_GUILD: eventBus().dispatch(Event::GuildPanelOpen{}); break;
    case EVENT_MAP: enterDupOfMap(goal.mapId); break;
    default: break;
    }
}

static void pursue(int taskId) {
    const TaskAccept* known = taskInfo().getAccept(taskId);
    if (!known) return;
    const TaskRow& row = conf::task().at(taskId);
    TaskAccept accepted = *known;
    if (!accepted.isFinish) {
        const TaskContent* goal = accepted.goal();
        if (goal && isDoneOnAPage(*goal)) {
            taskInfo().setPageShownFor(row.id);
            // If the player closed the page halfway, the guide points at the remaining steps.
            if (checkIsMainTask(row.id)) resumeGuide();
        }
        if (goal) pursueGoal(*goal);
    } else if (row.type == TaskType::TYPE_BRANCH) {
        if (!Task::gotoNpc(row.end_npc_scene, row.end_npc, row.id)) network().sendMsg(CS_TASK_GET_AWARD{row.id});
    } else if (row.hasEndNpc()) {
        walkToNpc(row.end_npc_scene, row.end_npc);
    }
}

void gotoTask(int taskId) {
    taskInfo().setAutoNext(false);
    if (MapTypeUtil::isInDup()) return refuse(texts::cannotGoFromHere);
    GuideInterface::stopAwaitingTouch();
    taskInfo().hasOtherPlans = !checkIsMainTask(taskId);
    if (checkIsMainTask(taskId)) eventBus().dispatch(Event::StopMainTaskGuide{});
    if (const TaskAccept* accepted = taskInfo().getAccept(taskId)) {
        if (isAlreadyPursuing(*accepted)) return;
        pursuits().allowQuests();
        pursuits().begin({.questId = taskId, .goOn = [taskId] { pursue(taskId); }});
    } else if (taskInfo().getTrigger(taskId)) {
        Task::openTaskUI();
    }
}

static void talkAboutQuests(int mapId, int npcId, int comesFor) {
    std::set<int> tasks = taskInfo().getNpcTask(mapId, npcId);
    if (mapId != master().getCurMapId() || tasks.empty()) return;
    onHook().stopOnHook();
    if (tasks.contains(comesFor) && !checkIsMainTask(comesFor)) tasks = {comesFor};
    uiManager().openUI(Screen::TaskSubmitUI, {tasks.begin(), tasks.end()});
}

// If a window is open, the conversation waits until it closes. But if the NPC's quests are under way, the conversation
// is skipped, as that window may belong to the NPC. It is also skipped if a quest has come
// under way while it waited: then the hero has already spoken to this NPC.
void checkTalkNpc(int npcId, int comesFor) {
    auto isUnderWay = [npcId] { return Task::getNpcStatus(npcId) == NPC_STATUS_ACCEPT; };
    bool wasUnderWay = isUnderWay();
    if (uiManager().isInAWindow() && wasUnderWay) return;
    auto talk = [=, mapId = master().getCurMapId()] {
        if (wasUnderWay || !isUnderWay()) talkAboutQuests(mapId, npcId, comesFor);
    };
    popUps().add({.kind = "talk", .turn = Turn::pursuit, .show = talk});
}

// ---- continuing automatically: checked in each frame, as no event tells that an obstacle has ended

// During a change of map, isInDup() is about the old map, and getCurMapId() the new one.
static bool isFreeToRoam() {
    return uiManager().isUIOpened(Screen::BattleUI) && master().login().loginStatus == LOGIN_STATUS_ONLINE &&
           !MapTypeUtil::isInDup() && isOfMapType(master().getCurMapId(), BattleDefine::MAP_TYPE_NORMAL) &&
           !sceneProxy().playerIsChangeMapIng() && !sceneProxy().getPlayerIsConvoying() &&
           !EscortState::inConvoyOrGuard() && !guideInfo().isGuide();
}

static bool awaitsPresentation() {
    bool awaitsReforgedSword =
        taskInfo().isInChapter1LastTask() && !taskInfo().getChapterAwardUIOpen() &&
        !Bag::getItemByItemTId(TaskDefine::CHAPTER1_WEAPON);  // in the bag: the player wears a better one
    return awaitsReforgedSword || checkBSJCollectOver() || GuideInterface::isSkillGainHoldingTask();
}

static bool leadsToAPage(const TaskAccept& quest) {
    return !quest.isFinish && quest.goal() && isDoneOnAPage(*quest.goal());
}

// Any of these pages counts as the main quest's, even if an arrow has led the player there.
static void notePageOfMainTask(const TaskAccept& main) {
    constexpr const char* pages[] = {Screen::EquipUI.name, Screen::DupUI.name, Screen::DupMultiPlayerUI.name,
                                     Screen::GuildNoJoinWindowUI.name};
    bool isThere = std::ranges::any_of(pages, [](const char* page) { return uiManager().isUIOpened(page); });
    if (isThere && leadsToAPage(main)) taskInfo().setPageShownFor(main.taskId);
}

// If the player closes the page to which a quest has led him, he isn't led there again before he has been in a dungeon.
static bool hasClosedItsPage(const TaskAccept& quest) {
    return leadsToAPage(quest) && taskInfo().pageShownFor() == quest.taskId;
}

void cancelNextPage() {
    const TaskAccept* main = taskInfo().getMainTask();
    if (main && leadsToAPage(*main)) taskInfo().setAutoNext(false);
}

static const TaskAccept* questToContinue() {
    const TaskInfo& info = taskInfo();
    std::optional<int> taskId = info.nextTaskId();
    if (!taskId) taskId = info.getDoingTaskId();
    if (!taskId) taskId = info.getMainTaskId();
    bool mayContinue = info.isAutoNext() && isFreeToRoam() && !awaitsPresentation();
    return taskId && mayContinue ? info.getAccept(*taskId) : nullptr;
}

static void continueQuest() {
    const TaskAccept* quest = questToContinue();
    if (!quest) return;
    int taskId = quest->taskId;
    if (!hasClosedItsPage(*quest)) return gotoTask(taskId);
    taskInfo().setAutoNext(false);
    // Points at the quest, as the player must continue it himself.
    if (isTaskChapter(taskId)) eventBus().dispatch(Event::TriggleMainTaskGuide{});
}

void checkAutoNext() {
    if (const TaskAccept* main = taskInfo().getMainTask()) notePageOfMainTask(*main);
    if (pursuits().blocksQuests()) taskInfo().setAutoNext(false);
    if (questToContinue()) popUps().add({.kind = "quest", .turn = Turn::pursuit, .show = continueQuest});
}

bool isAtMainTask() {
    std::optional<int> main = taskInfo().getMainTaskId();
    return main && main == taskInfo().getDoingTaskId();
}

static bool isIdle() {
    const Pursuit* at = pursuits().current();
    bool isAtSomething = at && !at->isReplaceable;
    return Task::isMainChapter() && isFreeToRoam() && !isAtSomething && !sceneProxy().getPlayerIsDead() &&
           !master().state().virtualRockerWorking && uiManager().foreground() == Foreground::world;
}

void checkFreeAutoTask() {
    struct Idleness {
        double since = 0;
        int touches = 0;
    };
    Idleness& idleness = kept<Idleness>();
    if (!isIdle()) {
        idleness.since = timers().now();
        return;
    }
    bool hasTouched = changeTo(idleness.touches, mainScene().touchNumber()) || mainScene().isTouching();
    if (hasTouched) idleness.since = timers().now();
    if (timers().now() < idleness.since + TaskDefine::FREE_AUTO_TASK_TIME) return;
    idleness.since = timers().now();
    // If the bag was full, the reforged sword may have come by mail. Then it is never presented.
    if (taskInfo().isInChapter1LastTask()) taskInfo().setChapterAwardUIOpen(true);
    pursuits().allowQuests();
    taskInfo().setAutoNext(true);
}

// ---- gathering

void removeCollectDropHpBar() {
    TaskInfo& info = taskInfo();
    if (info.getMainTaskId() == TaskDefine::COLLECT_BSJ_TASKID) {
        info.setBSJCollectOver(true);
        eventBus().dispatch(Event::HideBSJCollectDrop{});
    }
    eventBus().dispatch(Event::RemoveHpBar{});
}

bool checkBSJCollectOver() {
    const TaskAccept* main = taskInfo().getMainTask();
    bool isNextOne = main && main->taskId == TaskDefine::COLLECT_BSJ_TASKID + 1;
    bool hasEmptyHands = master().attributes().armsFigure == 0;
    return isNextOne && !main->isFinish && hasEmptyHands && taskInfo().getBSJCollectOver();
}

}
