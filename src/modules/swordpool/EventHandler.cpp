/*
 * Connects the client's side of the sword pool. Packets go into poolInfo(), and from there their
 * effects reach the player state, the badge, the arrow at the pool's button and the windows.
 * Handlers store a packet first and dispatch events afterwards, because the badge and pointAtPool
 * read poolInfo() when an event reaches them. celebratePoolLevel() is called after a data packet
 * and after a map change. The Feature at the end registers the handlers, the windows, the badge
 * and two ways to open the main window.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/master/KeptOnReconnect.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/power/Power.h"
#include "modules/swordpool/SwordPoolInfo.h"
#include "modules/swordpool/ui/PoolResult.h"
#include "modules/swordpool/ui/SPFindBackUI.h"
#include "modules/swordpool/ui/SPLevelupUI.h"
#include "modules/swordpool/ui/SwordPoolUI.h"
#include "modules/task/Task.h"
#include "platform/base/Change.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"

static void askForPool(const Event::EnterGameEnd&) { network().sendMsg(CS_ROMO_DATA{}); }

// The list of quests shows the next prize, and whether an award box can be opened.
static void notePrizes() {
    // Both values are derived from the level, the points and the taken boxes, so a handler that
    // changes one of these calls this before it dispatches.
    master().state().nextPoolPrize = SwordPool::getNextEquipment();
    master().state().hasPoolAward = SwordPool::getAwardBoxState();
}

// The order matters: initData() sets the level that notePrizes() reads, and the badge and the list
// of quests are told before a new level is celebrated.
static void onSCRomoData(const SC_ROMO_DATA& data) {
    poolInfo().initData(data);
    notePrizes();
    eventBus().dispatch(Event::SwordPoolRedIcon{});
    eventBus().dispatch(Event::TaskListRefresh{});
    celebratePoolLevel();
}

// While the window is open, it shows the gain of power itself.
static void onSCRomoFight(const SC_ROMO_FIGHT& fight) {
    poolInfo().updateFight(fight);
    if (uiManager().isUIOpened(Screen::SwordPoolUI)) Power::setIsPowerPause(true);
    eventBus().dispatch(Event::SwordPoolRedIcon{});
}

static void onSCRomoCount(const SC_ROMO_COUNT& count) {
    poolInfo().updateEvent(count);
    eventBus().dispatch(Event::SwordPoolRedIcon{});
}

static void onSCRomoRetrieveData(const SC_ROMO_RETRIEVE_DATA& data) {
    poolInfo().retrieval = data;
    eventBus().dispatch(Event::SwordPoolRedIcon{});
    eventBus().dispatch(Event::PoolRetrievalChange{});
}

static void onSCRomoLivenessInfo(const SC_ROMO_LIVENESS_INFO& info) {
    poolInfo().liveness = info;
    notePrizes();
    eventBus().dispatch(Event::PoolActivityChange{});
}

static void onSCRomoLivenessValue(const SC_ROMO_LIVENESS_VALUE& packet) {
    poolInfo().liveness.liveness = packet.liveness;
    notePrizes();
    eventBus().dispatch(Event::PoolActivityChange{});
}

static void onSCRomoLivenessAward(const SC_ROMO_LIVENESS_AWARD& answer) {
    constexpr int textAlreadyTaken = 13113, textTooLittle = 105116;
    // Only a successful claim marks the box as taken. This has to precede notePrizes(), or
    // hasPoolAward would still count the box that was just emptied.
    if (answer.result == answer.claimed) poolInfo().markTaken(answer.box);
    notePrizes();
    if (answer.result == answer.claimedBefore) refuse(textAlreadyTaken);
    if (answer.result == answer.lacksActivity) refuse(textTooLittle);
    eventBus().dispatch(Event::PoolActivityChange{});
}

// Levels that were reached in a dungeon are presented outside, after the dungeon's result.
static void onMapChangeEnd(const Event::MapChangeEnd&) { celebratePoolLevel(); }

struct PoolArrow : KeptOnReconnect<PoolArrow> {
    int box = 0;  // the last one that the arrow has pointed out
    bool isShown = false;
};

// Points at the pool's button for some seconds if a box can be taken: once for each box, and not inside a dungeon. A
// button that is still to appear is left to its guide, whose arrow stays longer.
template <class Change> static void pointAtPool(const Change&) {
    constexpr int textTapPool = 70850, secondsToNotice = 10;
    Control* pool = BattleUIInterface::getButton(FUNCBTNDEFINE::POOL);
    if (!pool) return;
    PoolArrow& arrow = kept<PoolArrow>();
    int box = poolInfo().firstBoxToTake();
    bool canBeTapped = pool->isVisible() && MapTypeUtil::isInNormalMap();
    if (box == 0) arrow.box = 0;  // the next day's first box has the same number
    // isShown is set only where the arrow is created below, so while it is false, an arrow that a
    // guide has put on the button stays.
    if ((box == 0 || !canBeTapped) && std::exchange(arrow.isShown, false)) GuideInterface::removeGuideArrow(pool);
    // While the button can't be tapped, the check stops before changeTo(), and arrow.box keeps its
    // old number. A box earned inside a dungeon is therefore still new at the map change that
    // leads outside, and is pointed out then.
    if (!canBeTapped || !changeTo(arrow.box, box)) return;
    eventBus().dispatch(Event::StopMainTaskGuide{});
    // An arrow that is still there after the event is kept. The box already counts as pointed out,
    // so later events don't try again for it.
    if (GuideInterface::getGuideArrow(pool)) return;
    arrow.isShown = true;
    GuideInterface::createGuideArrow(*pool, lang(textTapPool), GUIDE_ARROW_DIR::RIGHT);
    // When the countdown reaches 0 the arrow goes, but arrow.box keeps its number, so the next
    // event for the same box brings no second arrow.
    setCountdown(*pool, secondsToNotice, [pool](int left) {
        if (left == 0) GuideInterface::removeGuideArrow(pool);
    });
}

// The button in the hud and the gain way share this check. The window is opened only if the gate
// lets the player in.
static bool openPool() {
    return Gate().func(SWORD_POOL).entry(ENTRY_POOL, texts::functionClosedForNow).checkOrSay() &&
           uiManager().openUI(Screen::SwordPoolUI);
}

static const Feature swordpool("swordpool", [](Client& client) {
    client.hear(askForPool);
    client.hear(onMapChangeEnd);
    client.hear(pointAtPool<Event::PoolActivityChange>);
    // A map change brings no new points, but it may lead out of a dungeon in which a box was
    // earned.
    client.hear(pointAtPool<Event::MapChange>);
    client.hear(pointAtPool<Event::BATTLEUI_LOADJ_COMP>);
    client.on(onSCRomoData);
    client.on(onSCRomoFight);
    client.on(onSCRomoCount);
    client.on(onSCRomoRetrieveData);
    client.on(onSCRomoLivenessInfo);
    client.on(onSCRomoLivenessValue);
    client.on(onSCRomoLivenessAward);
    client.uiManager.add<SwordPoolUI>(Screen::SwordPoolUI, {.layout = WindowUI::layout, .isFullScreen = true});
    client.uiManager.add<SPFindBackUI>(Screen::SPFindBackUI, {.layout = "swordpool/SPFindBackSkin"});
    client.uiManager.add<SPLevelupUI>(Screen::SPLevelupUI, {.layout = "swordpool/SPLevelUpSkin", .isUnused = true});
    // Both events are needed: experience and level arrive with the first, points and taken boxes
    // with the second, and showRedNotice() looks at all of them.
    badges().add<Event::SwordPoolRedIcon, Event::PoolActivityChange>("pool", [] { return poolInfo().showRedNotice(); });
    hud().addButton(FUNCBTNDEFINE::POOL, {.open = openPool});
    gainWays().add(69, [](int) { return openPool(); });
});
