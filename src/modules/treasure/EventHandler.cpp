/*
 * Keeps the client's copy of the treasure data, opens the treasure windows and offers maps for
 * sale. Packets from the server are written into the kept TreasureInfo, and tellChange() then
 * announces the change to the rest of the client. Opening a window first passes the check whether
 * the feature is open, and the map window also asks for confirmation outside of the treasure time.
 * An answer to a digging, be it a find or a refusal, must reach endDigging(), or the client would
 * go on believing that the player digs.
 */
#include "config/SystemParamRow.h"
#include "config/TreasureRow.h"
#include "config/VipRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/TipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/SayCode.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/treasure/Treasure.h"
#include "modules/treasure/TreasureLogic.h"
#include "modules/treasure/ui/TreasureEntryUI.h"
#include "modules/treasure/ui/TreasureResultUI.h"
#include "modules/treasure/ui/TreasureUI.h"
#include "modules/vip/Vip.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textNotItsTime = 89374, textYes = 44042, textNo = 44043;
static constexpr int textNoMoreToday = 111252, textHigherVip = 111253, textAskedToBuy = 111254, textBuyAttempt = 111255;
static constexpr int textBuyTitle = 132077;

static TreasureInfo& treasure() { return kept<TreasureInfo>(); }

// ---- opening the windows

bool Treasure::isOpen() { return Gate().func(TREASURE).entry(ENTRY_PLAY_TREASURE).checkOrSay(); }

bool Treasure::openTreasureEntryUI() { return isOpen() && uiManager().openUI(Screen::TreasureEntryUI); }

bool isTreasureTime() { return playHallInfo().hasBegun(ACTIVITY_ID::TREASURE); }

// Calls goOn at once during the treasure time, otherwise only after the player agrees. If he
// declines, goOn is dropped and digsAnyway stays false.
void askWhetherAnyway(Call<void()> goOn) {
    // An earlier consent doesn't count for a new question.
    treasure().digsAnyway = false;
    if (isTreasureTime()) return goOn();
    auto confirm = [goOn = std::move(goOn)] {
        // Set before goOn(), so that whatever it opens already sees the consent.
        treasure().digsAnyway = true;
        goOn();
    };
    // The question depends on isTreasureTime, as it makes no sense once the time has begun.
    showTopTips(windowInFront, {.text = lang(textNotItsTime),
                                .validWhileSame = isTreasureTime,
                                .title = lang(texts::hint),
                                .confirm = confirm,
                                .yes = lang(textYes),
                                .no = lang(textNo)});
}

void Treasure::openTreasureUI() {
    if (!isOpen()) return;
    askWhetherAnyway([] {
        // Must come before openUI(), or it would close the new window too.
        uiManager().closeWindows();  // the digging happens on the map
        uiManager().openUI(Screen::TreasureUI);
    });
}

// ---- maps

int Treasure::getTreasureTimes() {
    using namespace TreasureDefine;
    std::int64_t maps = 0;
    // Adds up the three kinds of map, so 2 of the first and 1 of the third give 3.
    for (int itemTId : {TREASURE_ITEMID, TREASURE_ITEMID_2, TREASURE_ITEMID_3}) maps += Bag::getCntByItemTId(itemTId);
    return int(maps);
}

int Treasure::getBestMap() {
    using namespace TreasureDefine;
    // From the best to the plainest, as the first kind found in the bag is returned.
    for (int itemTId : {TREASURE_ITEMID_3, TREASURE_ITEMID_2, TREASURE_ITEMID}) {
        if (Bag::getCntByItemTId(itemTId) > 0) return itemTId;
    }
    return 0;
}

int Treasure::getAwardMultiple() {
    // The two bonuses multiply: both together give 4, one alone 2. The server doubles its finds in
    // the same two steps.
    return (isTreasureTime() ? 2 : 1) * (OperateActivity::bHadDoubleInfo(AreaDefine::DIG_TREASURE) ? 2 : 1);
}

// Without a higher level that allows more, there is nothing to offer, so he is only told that no
// more can be bought today.
static void pointToHigherVip() {
    std::optional<int> level = Vip::nextLevelAllowingMore(&VipRow::treasure);
    if (!level) return refuse(textNoMoreToday);
    showTips(windowInFront, {.text = lang(textHigherVip, *level), .validWhileSame = [] {
        return master().attributes().vip;
    }, .confirm = [] { master().openRechargeUI(); }, .yes = lang(texts::ok), .no = lang(texts::no)});
}

void Treasure::getExtAdvanceTimes() {
    const VipRow* vip = conf::vip_data().find(master().attributes().vip);
    // Without a VIP row for his level, the limit comes from the system parameters.
    int bought = treasure().buyTimes, limit = vip ? vip->treasure : conf::systemParam(TreasureDefine::paramPurchases);
    // Prices are listed by the number of the purchase. After 2 purchases the price is in row 3,
    // and with a limit of 5 the text says that 3 are left.
    const TreasurePriceRow* price = conf::treasure_num().find(std::int64_t(bought) + 1);
    // A missing price row ends the sale just as the limit does.
    if (bought >= limit || !price) return pointToHigherVip();
    // The price is copied, so that the gold checked on confirming is the amount shown in the
    // question.
    auto buy = [gold = price->gold] {
        // The message appears only if he has the gold and the request was really sent.
        if (master().checkGold(gold) && network().sendMsg(CS_DIG_TREASURE_BUY{})) say(textAskedToBuy);
    };
    // The text names the purchases made and left, so it is outdated once either their number or
    // the VIP level changes.
    showTips(windowInFront, {.text = lang(textBuyAttempt, price->gold, bought, limit - bought), .validWhileSame = [] {
        return std::pair(treasure().buyTimes, master().attributes().vip);
    }, .title = lang(textBuyTitle), .confirm = buy, .yes = lang(texts::ok), .no = lang(texts::no)});
}

static void tellIfGone(int monsterId) {
    constexpr int textIsGone = 50159003;
    if (sceneProxy().getRoleIdByTemplateId(monsterId) == ActorId::None) say(textIsGone);
}

void Treasure::treasureToMonster(int mapId, int x, int y, int monsterId) {
    constexpr float secondsToAppear = 1;
    Vec2 at{float(x), float(y)};
    bool isHere = mapId == master().getCurMapId();
    // On the same map a flight that isn't possible is no problem, as he can walk, so no message is
    // needed. To another map he must fly, and there he is told why he can't.
    bool mayFly = isHere ? sceneProxy().isCanFlyTo(at, mapId) : sceneProxy().mayFlyToOrSay(at, mapId);
    if (!isHere && !mayFly) return;
    auto fight = [=] {
        // Monsters may show up a moment after his arrival. Asking at once could call a living
        // monster gone.
        mainScene().delayCall([=] { tellIfGone(monsterId); }, secondsToAppear);
        onHook().startOnHook({}, {{ObjectType::Monster, monsterId}});
    };
    uiManager().closeWindows();          // the chat with the link would cover the fight
    sceneProxy().resetPlayerTargetId();  // or the player would go on attacking his last target
    sceneProxy().playerMoveTo(mapId, at, {.fly = mayFly, .onArrive = fight});
}

// ---- data from the server

static void tellChange() {
    eventBus().dispatch(Event::TreasureDataChangeHandler{});
    eventBus().dispatch(Event::DailyPlayRedUpdate{{ACTIVITY_ID::TREASURE}});
}

static void onSCDigTreasureInfo(const SC_DIG_TREASURE_INFO& info) {
    TreasureInfo& own = treasure();
    // The server sends mapId 0 while no place is chosen, for example at login. Such a packet
    // doesn't clear hasInfo; only a finished digging does.
    own.hasInfo = own.hasInfo || info.mapId > 0;
    own.mapId = info.mapId;
    own.posx = info.posx;
    own.posy = info.posy;
    own.awardStatus = info.awardStatus;
    own.buyTimes = info.buyTimes;
    tellChange();
}

// the packet's number isn't needed, as the number of maps is known from the bag
static void onSCDigTreasureTime(const SC_DIG_TREASURE_TIME&) { tellChange(); }

static void onSCDigTreasureUse(const SC_DIG_TREASURE_USE& found) {
    // The place is used up. Until the next SC_DIG_TREASURE_INFO arrives, mapId and the position
    // still hold the old one.
    treasure().hasInfo = false;
    // The server chooses the next place when it is asked. With the window closed, there is no need
    // to ask yet.
    if (uiManager().isUIOpened(Screen::TreasureUI)) network().sendMsg(CS_DIG_TREASURE_INFO{});
    if (!found.rewardList.empty()) uiManager().openUI(Screen::TreasureResultUI, found);
    // The icon reminds him of his maps, so it goes when the bag holds none.
    if (Treasure::getTreasureTimes() == 0) Treasure::showTreasureIcon(false);
    tellChange();
    endDigging();
}

static void onSCDigTreasureError(const SC_DIG_TREASURE_ERROR& error) {
    sayCode(error.text);
    // Ends the digging on a refusal too. Otherwise isOn would stay true and the pursuit that
    // goDigging() began would last on.
    endDigging();
}

static void onSCDigTreasureAward(const SC_DIG_TREASURE_AWARD& award) {
    // This packet carries the award's status alone, so place and purchases are left as they are.
    treasure().awardStatus = award.awardStatus;
    tellChange();
}

static DailyPlayState stateOfTreasure() {
    // The red dot shows as long as today's free map waits to be taken.
    return {.isRunning = isTreasureTime(), .isRed = treasure().awardStatus == TREASURE_AWARD_READY};
}

static const Feature treasureFeature("treasure", [](Client& client) {
    client.on(onSCDigTreasureInfo);
    client.on(onSCDigTreasureTime);
    client.on(onSCDigTreasureUse);
    client.on(onSCDigTreasureError);
    client.on(onSCDigTreasureAward);
    client.uiManager.add<TreasureEntryUI>(Screen::TreasureEntryUI, {});
    client.uiManager.add<TreasureUI>(Screen::TreasureUI, {});
    client.uiManager.add<TreasureResultUI>(
        Screen::TreasureResultUI, {.foreground = Foreground::presentation, .layout = "treasure/TreasureResultSkin"},
        {.rewardList = {{1030001, 200}, {TreasureDefine::TREASURE_ITEMID_2}}});
    activities().add({ACTIVITY_ID::TREASURE}, {.go = Treasure::openTreasureEntryUI});
    dailyPlays().add(ACTIVITY_ID::TREASURE, {.state = stateOfTreasure, .go = Treasure::openTreasureEntryUI});
    // Passes on whether the window opened.
    gainWays().add(73, [](int) { return Treasure::openTreasureEntryUI(); });
    gainWays().add(146, [](int) { Treasure::getExtAdvanceTimes(); });
    useCodes().add(73, [](const BagUnit&) { Treasure::openTreasureEntryUI(); });
    // This way leads through askWhetherAnyway(), while the entry window opens without that
    // question.
    useCodes().add(66, [](const BagUnit&) { Treasure::openTreasureUI(); });
});
