/*
 * Connects the boxes that fall in the capital with the rest of the client. Messages from the
 * server update one shared HeavenBoxInfo, from which the corner panel, the daily plays and the
 * checks for remaining boxes take their answers. A player who wants to go passes gotoHeavenBox(),
 * travels to the capital if needed and is then led to one of two places, where collecting starts
 * on arrival. The Feature at the end registers the handlers, windows and entries.
 */
#include "config/ActivityRow.h"
#include "config/AwardRow.h"
#include "config/ChestRow.h"
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/utils/Random.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/Gate.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/heavenBox/ui/HeavenBoxHallUI.h"
#include "modules/heavenBox/ui/HeavenBoxUI.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/TaskLogic.h"
#include "protocol/HeavenBoxProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/define/BattleDefine.h"

using namespace HeavenBoxDefine;
using ACTIVITY_ID::HEAVENBOX, ACTIVITY_ID::HEAVENBOX2;

// The one shared state: the handlers below write it, and checkCompleted() reads its progress.
static HeavenBoxInfo& boxes() { return kept<HeavenBoxInfo>(); }
static bool isInCapital() { return master().getCurMapId() == BattleDefine::MAP_ID_CAPITAL; }

// Goes by the level of HEAVENBOX alone, also while HEAVENBOX2 is running.
static bool isLevelTooLow() { return master().attributes().level < conf::activity_all().at(HEAVENBOX).join_level; }

// Null while the panel isn't loaded, so callers test it. The cast relies on this name being
// registered for a HeavenBoxUI, as done in the Feature below.
static HeavenBoxUI* boxPanel() {
    return static_cast<HeavenBoxUI*>(BattleUIInterface::getLayLeftMidUILoad(HEAVEN_BOX_UI_NAME));
}

// ---- access and progress

static Gate gateNow() {
    // Either of the two activities is enough. The gate is built anew on each call, so it reflects
    // the present state.
    auto isOpen = [] { return PlayHall::isOneOpen(HEAVENBOX, HEAVENBOX2); };
    Gate function = Gate().func(HEAVEN_BOX).entry(ENTRY_PLAY_HEAVEN_BOX, texts::functionNotOpen);
    return function.when(isOpen, texts::activityNotOpen);
}

// Asks silently; the ways in use checkOrSay() on the same gate to tell the player the reason.
bool HeavenBoxInterface::checkInOpenTime() { return gateNow().ok(); }

bool HeavenBoxInterface::checkCompleted() {
    // Before the server has sent a count the answer is false, so unknown progress holds nobody
    // back. With a limit of 5, a value of 5 counts as completed.
    const std::optional<HeavenBoxInfo::Progress>& progress = boxes().progress;
    return progress && progress->value >= progress->limit;
}

// Tells which activity the hall has data for, not whether it is open; isOver() depends on that
// difference. With data for both, HEAVENBOX wins, and 0 means neither.
int HeavenBoxInterface::getCurHeavenBoxAcrivityId() {
    for (int activity : {HEAVENBOX, HEAVENBOX2}) {
        if (playHallInfo().getActivityData(activity)) return activity;
    }
    return 0;
}

std::string HeavenBoxInterface::getOpenWeekNote() { return PlayHall::hoursOfSlots(HEAVENBOX, HEAVENBOX2); }

static DailyPlayState stateOfBoxes() {
    return {.isRunning = HeavenBoxInterface::checkInOpenTime(),
            .isCompleted = HeavenBoxInterface::checkCompleted(),
            .hours = HeavenBoxInterface::getOpenWeekNote()};
}

// ---- going to the boxes

static bool hasOneLeftOrSay() {
    if (HeavenBoxInterface::checkCompleted()) refuse(textEnough);
    return !HeavenBoxInterface::checkCompleted();
}

static void openBoxesAt(Vec2 place) {
    // Collecting starts only on arrival and is limited to objects with the boxes' id.
    auto open = [] { onHook().startOnHook(0, {{ObjectType::Collect, HEAVEN_BOX_TID}}); };
    sceneProxy().playerMoveTo(BattleDefine::MAP_ID_CAPITAL, place, {.fly = true, .onArrive = open});
}

void HeavenBoxInterface::enterHeavenBoxPlace(std::optional<int> placeId) {
    // Checked from left to right, stopping at the first failure: outside the capital nothing is
    // said, and a player without boxes left isn't asked about leaving his task.
    if (!isInCapital() || !hasOneLeftOrSay() || !TaskLogic::mayLeaveOrSay(BattleDefine::MAP_ID_CAPITAL)) return;
    const ChestRow& places = conf::chest_config().at(1);
    // Spreads the players over both places: a roll of 50 still goes to A, 51 goes to B.
    if (!placeId) placeId = dice().between(1, 100) > 50 ? PLACE_ID_B : PLACE_ID_A;
    // An id other than PLACE_ID_B leads to the first place.
    Vec2 goal = placeId == PLACE_ID_B ? Vec2{places.xpos_b, places.ypos_b} : Vec2{places.xpos, places.ypos};
    // The goal is copied into the handler, which outlives this call. The pursuit lasts only while
    // the activity is open and boxes remain.
    pursuits().begin(
        {.goOn = [goal] { openBoxesAt(goal); }, .lasts = [] { return checkInOpenTime() && !checkCompleted(); }});
}

static void enterHeavenBoxActivity() {
    if (isInCapital()) {
        // If the panel is missing in the capital, this only adds it; the walk to a place starts
        // from here when the panel is already there or the battle interface isn't ready.
        if (BattleUIInterface::isBattleUIReady() && !boxPanel())
            BattleUIInterface::addUIToLayLeftMid(HEAVEN_BOX_UI_NAME);
        else HeavenBoxInterface::enterHeavenBoxPlace();
        return;
    }
    uiManager().closeUI(Screen::PlayHallUI);
    const SceneRow& capital = conf::scene().at(BattleDefine::MAP_ID_CAPITAL);
    auto goOn = [] {
        // The activity may have ended during the journey, so the gate is asked again on arrival.
        if (gateNow().checkOrSay()) HeavenBoxInterface::enterHeavenBoxPlace();
    };
    sceneProxy().playerMoveTo(capital.id, {capital.safeposx, capital.safeposy}, {.fly = true, .onArrive = goOn});
}

bool HeavenBoxInterface::gotoHeavenBox() {
    // All checks come before windows are closed, so a refusal leaves the screen as it was.
    bool mayGo = gateNow().checkOrSay() && hasOneLeftOrSay() && TaskLogic::mayLeaveOrSay(BattleDefine::MAP_ID_CAPITAL);
    if (!mayGo) return false;
    BattleUIInterface::choosePanel(HEAVEN_BOX_UI_NAME);
    uiManager().closeWindows();
    enterHeavenBoxActivity();
    return true;
}

// ---- from the server

// Requested at each login, so that a player who has opened all his boxes isn't invited again.
static void askForCount(const Event::EnterGameStart&) { network().sendMsg(CS_DROP_BOX_INFO{}); }

// The server has sent the activity, and no boxes fall now.
static bool isOver() {
    return HeavenBoxInterface::getCurHeavenBoxAcrivityId() && !PlayHall::isOneOpen(HEAVENBOX, HEAVENBOX2);
}

static void onActivityDataRefresh(const Event::ActivityDataRefresh&) {
    // Drops the count of the finished round; otherwise a completed one would still bar the player
    // when the boxes fall again.
    if (isOver()) boxes().progress.reset();
}

static void onClosedEntryUpdate(const Event::ClosedEntryUpdate&) {
    // Speaks up only if the panel is loaded; others needn't hear that the function was closed.
    if (master().isClosedEntry(ENTRY_PLAY_HEAVEN_BOX) && boxPanel()) say(texts::functionNotOpen);
}

static void onSCDropBoxInfo(const SC_DROP_BOX_INFO& info) {
    // Compared before the next line overwrites the old count. Going from 2 to 3 means a box was
    // opened; the first count after a start has nothing to compare with, so nothing flies.
    bool hasOpenedOne = boxes().progress && boxes().progress->value < info.value;
    boxes().progress = {info.value, info.limit};
    if (HeavenBoxUI* panel = boxPanel()) panel->refreshPanInfo();
    std::optional<Vec2> player = sceneProxy().getPlayerPositionInWindow();
    bool isWatching = player && !uiManager().isInAWindow();
    // The flight starts at the player's figure, so it needs a position on screen, no window in
    // front and the item really in the bag.
    if (hasOpenedOne && isWatching && Bag::getCntByItemTId(HEAVEN_BOX_ITEM_TID) > 0)
        flyItemToBag(HEAVEN_BOX_ITEM_TID, 1, *player);
}

static void onSCChestRefresh(const SC_CHEST_REFRESH& next) {
    boxes().nextRefreshTime = ServerTime{next.refresh_time};
    if (HeavenBoxUI* panel = boxPanel()) panel->refreshNextTime();
}

// The gift for the last box has come into the bag.
static void heavenBoxFinish(const Event::BagAddUnit& gain) {
    // Other gains also raise this event; only those from a chest count, and only while the panel
    // is there.
    HeavenBoxUI* panel = gain.source == BagSource::CHEST ? boxPanel() : nullptr;
    if (!panel) return;
    uiManager().openUI(Screen::ItemAwardUI, {.units = conf::awardsOf(conf::chest_config().at(1).extra_award),
                                             .title = lang(texts::congratulations)});
    panel->giveWay();
}

static void onSCChestError(const SC_CHEST_ERROR& error) {
    // The server's word outweighs the local count: 3 of 5 becomes 5 of 5, and checkCompleted()
    // turns true. With no known progress there is no limit to copy, so the error is passed over.
    if (error.code == CHEST_ERROR_ENOUGH && boxes().progress) boxes().progress->value = boxes().progress->limit;
}

static const Feature heavenBox("heavenBox", [](Client& client) {
    client.on(onSCDropBoxInfo);
    client.on(onSCChestRefresh);
    client.on(onSCChestError);
    client.hear(askForCount);
    client.hear(heavenBoxFinish);
    client.hear(onActivityDataRefresh);
    client.hear(onClosedEntryUpdate);
    client.uiManager.add<HeavenBoxHallWindowUI>(Screen::HeavenBoxHallWindowUI,
                                                {.layout = WindowUI::layout, .isFullScreen = true}, ClosesTo::world);
    // The panel belongs to the capital and needs an open activity; both conditions are asked
    // afresh by this function.
    hud().addCornerPanel<HeavenBoxUI>(HEAVEN_BOX_UI_NAME, "heavenBox/HeavenBoxUISkin",
                                      [] { return isInCapital() && HeavenBoxInterface::checkInOpenTime(); });
    // No notice for a player who is already in the capital or has opened all his boxes.
    activities().add({HEAVENBOX, HEAVENBOX2}, {.go = [] {
        uiManager().openUI(Screen::HeavenBoxHallWindowUI, ClosesTo::world);
    }, .wantsNotice = [] { return !isInCapital() && !HeavenBoxInterface::checkCompleted(); }});
    dailyPlays().add(HEAVENBOX, {.state = stateOfBoxes, .go = [] {
        uiManager().closeUI(Screen::PlayHallUI);
        uiManager().openUI(Screen::HeavenBoxHallWindowUI, ClosesTo::hall);
    }});
    // For boxes, a level that is too low counts like a reached limit; for other things the answer
    // is false.
    worldNeeds().hasReachedLimitOf = [](int thing) {
        return thing == HEAVEN_BOX_TID && (HeavenBoxInterface::checkCompleted() || isLevelTooLow());
    };
    // Hands back whether the player was really sent on his way, as gotoHeavenBox() reports it.
    gainWays().add(102, [](int) { return HeavenBoxInterface::gotoHeavenBox(); });
});
