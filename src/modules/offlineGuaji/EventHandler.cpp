/*
 * Connects the server's reports on offline fighting with the windows that show them and the cards
 * that prolong it. An arriving report is stored in offlineFight() and announced by an event; a
 * second later a popup is queued, and showResult decides, when its turn comes, whether the window
 * opens. A card passes a check of the time left and one of the bag, then ends in a message to the
 * server or in the shop. No function here adds the card's time itself: it shows up with the
 * server's next report.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagWindow.h"
#include "modules/bag/UseCheck.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/offlineGuaji/ui/OfflineGuajiPages.h"
#include "modules/offlineGuaji/ui/OfflineGuajiResultUI.h"
#include "modules/settings/Settings.h"
#include "modules/shop/Shop.h"
#include "modules/welfareHall/WelfareHall.h"
#include "protocol/ItemProtocol.h"

static constexpr std::int64_t secondsBetweenEmptyResults = 600;
static constexpr double secondsUntilResult = 1;

// ---- cards

bool checkOfflineCardUsable() { return !Bag::getItemIdByItemTId(OfflineGuaji::OFFLINE_ITEMTID).empty(); }

bool canGetMoreTime() {
    return checkOfflineCardUsable() || Shop::hasLeft(OfflineGuaji::OFFLINE_ITEMTID, ShopTab::bindGold);
}

void openOfflineCardShop() { Shop::onbuy(ShopTab::bindGold, OfflineGuaji::OFFLINE_ITEMTID); }

// Does nothing without a card; the page that calls this hides its button then.
void useOfflineCardOfBag() {
    std::vector<std::int64_t> cards = Bag::getItemIdByItemTId(OfflineGuaji::OFFLINE_ITEMTID);
    if (!cards.empty()) Bag::useItemById(cards.front());
}

// Runs directly or as the dialog's confirm action, so it looks the card up again: the bag may have
// changed while the dialog was open.
static void useCard() {
    const BagUnit* card = Bag::getItemByItemTId(OfflineGuaji::OFFLINE_ITEMTID);
    bool usable = card && Bag::getCntByItemTId(card->itemTId) > 0 && Bag::checkItemCanUseOrSay(*card, 1);
    if (usable) network().sendMsg(CS_USE_BY_TID{OfflineGuaji::OFFLINE_ITEMTID, 1, 0});
    else openOfflineCardShop();
}

// The three cases depend on the time left. With a limit of 12 hours and cards of 2, a player with
// 12 hours is refused, one with 11 is asked because an hour would be lost, and one with exactly 10
// uses the card at once.
void OfflineGuaji::useOfflineCard() {
    constexpr int textNearlyFull = 105028, textYes = 100015, textNo = 100016;
    if (offlineFight().restGJTime() >= maxOfflineSeconds) return refuse(textTimeIsFull);
    if (!offlineFight().checkGotOfflineTimeFull()) return useCard();
    showTips(windowInFront, {.text = lang(textNearlyFull),
                             .title = lang(texts::notice),
                             .key = "offlineTimeFull",
                             .confirm = useCard,
                             .yes = lang(textYes),
                             .no = lang(textNo)});
}

// If the player gets a card and has little time left, offers to use it.
static void onBagAddUnit(const Event::BagAddUnit& added) {
    // The report is tested before the time, because restGJTime() also returns 0 when no report has
    // come yet, which would look like time used up.
    bool isCard = contains(added.unitList, OfflineGuaji::OFFLINE_ITEMTID, &BagUnit::itemTId);
    if (!isCard || !offlineFight().report || offlineFight().restGJTime() >= enoughSeconds) return;
    if (BattleUIInterface::isBattleUIReady()) uiManager().openUI(Screen::OfflineItemFastUseUI);
}

// ---- reports

// An empty report isn't shown again for a while.
static bool checkOfflineResultOpenTime() {
    // Both times are seconds of the server's clock. With a stored 1000, an empty report may be
    // shown again from 1600 on; a stored 0 sets no wait.
    std::int64_t shown = Settings::getSettings(SETTINGS_OFFLINE_UITIME).whole();
    return shown == 0 || gameClock().getServerTime().seconds - shown >= secondsBetweenEmptyResults;
}

// Called by the popup queue, possibly long after the report came, so it reads the state anew.
// Rewards open the window whatever the other conditions say; an empty report must tell that the
// time is used up, and not after a reconnect or too soon after the last one.
static void showResult() {
    if (offlineFight().firstShow || !offlineFight().report) return;
    bool isEmpty = offlineFight().report->rewardList.empty();
    bool isNothingNew =
        offlineFight().report->restGJTime > 0 || offlineFight().isReturn || !checkOfflineResultOpenTime();
    if (isEmpty && isNothingNew) return;
    offlineFight().firstShow = true;
    uiManager().openUI(Screen::OfflineGuajiResultUI);
}

static void onSCOfflineMonsterInfo(const SC_OFFLINE_MONSTER_INFO& report) {
    // Stored before the event goes out, since listeners read the report from offlineFight().
    offlineFight().report = report;
    eventBus().dispatch(Event::OfflineGuajiResult{});
    // The open window shows this report already.
    if (uiManager().isUIOpened(Screen::OfflineGuajiResultUI)) offlineFight().firstShow = true;
    // Each report queues a turn, even one that merely answers the use of a card. showResult drops
    // those with nothing to show.
    auto tell = [] { popUps().add({.kind = "hang-up", .show = showResult}); };
    timers().addTimer(tell, secondsUntilResult, 1);
}

static void onSCOfflineExpInfo(const SC_OFFLINE_EXP_INFO& packet) {
    // The cast selects the assignment of the base class, as OfflineExpInfo has none that takes a
    // packet.
    static_cast<SC_OFFLINE_EXP_INFO&>(kept<OfflineExpInfo>()) = packet;
    eventBus().dispatch(Event::OfflineExpRefresh{});
}

static bool isOfflineFightOpen() {
    return !master().isClosedEntry(ENTRY_WELFARE_OFFLINE_EXP) && kept<FuncOpenInfo>().isServerFuncOpen(OFFLINE_GUAJI);
}

static const Feature offlineGuaji("offlineGuaji", [](Client& client) {
    client.on(onSCOfflineMonsterInfo);
    client.on(onSCOfflineExpInfo);
    client.hear(onBagAddUnit);
    client.uiManager.add<OfflineGuajiResultUI>(Screen::OfflineGuajiResultUI, {.isAnchored = true});
    client.uiManager.add<OfflineItemFastUseUI>(Screen::OfflineItemFastUseUI, {.isAnchored = true, .isCard = true});
    hud().addSlidingScreen(Screen::OfflineItemFastUseUI);
    popUps().add(Screen::OfflineGuajiResultUI, Turn::news);
    popUps().add(Screen::OfflineItemFastUseUI, Turn::card);
    // The unit is ignored: useOfflineCard finds a card by its item type, so it doesn't matter
    // which stack was chosen.
    useCodes().add(75, [](const BagUnit&) { OfflineGuaji::useOfflineCard(); });
    // The two events are those after which hasAward can answer differently: a new report, or the
    // page having been seen, which its onShow announces with OfflineExpRefresh.
    welfarePages().add<Event::OfflineGuajiResult, Event::OfflineExpRefresh>(
        {.key = "offlineGuaji",
         .order = 6,
         .name = 13121,
         .page = pageKind<WelfareOfflineGuajiUI>("welfareHall/WelfareOfflineGuajiUISkin"),
         .isOpen = isOfflineFightOpen,
         .hasAward = [] { return offlineFight().checkOfflineGuaji(); }});
    welfarePages().add({.key = "offlineExp",
                        .order = 10,
                        .name = 13121,
                        .page = pageKind<WelfareOfflineExpUI>("welfareHall/WelfareOfflineExpUISkin"),
                        .hasTab = false});
});
