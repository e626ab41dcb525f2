/*
 * Connects the bag with the rest of the client: it registers the handlers, the screens, the button
 * on the main screen and the badge for a full bag. The handlers mostly pass events on to the
 * reminders, which offer blueprints, the level-up pill and items for fast use. They share one
 * BagReminders object, which remembers the blueprint on offer, follows each change of the bag and
 * is reset on the way back to the login. After a reconnect, the changes that were missed are sent
 * through the same event as ordinary ones.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/bag/BagWindow.h"
#include "modules/bag/FastUse.h"
#include "modules/bag/Gains.h"
#include "modules/bag/Reminders.h"
#include "modules/bag/ui/BagDialogs.h"
#include "modules/bag/ui/BagUI.h"
#include "modules/bag/ui/BagUI1.h"
#include "modules/bag/ui/BattleFlagUI.h"
#include "modules/bag/ui/FastUseUI.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/item/AwardList.h"
#include "modules/master/BagInfo.h"
#include "modules/master/PlayerDataUpdate.h"

static constexpr int textDiscarded = 69558;
static constexpr int levelOfLvUpDan = 59;  // at login on this level the player is reminded of his level-up pill
static constexpr int zOrderOverOffers = 10;

static void onSCBagDelSuccess(const SC_BAG_DEL_SUCCESS& packet) {
    // With any other result the player gets no text, and no event goes out.
    if (packet.result != Granted::yes) return;
    say(textDiscarded);
    eventBus().dispatch(Event::BagDelSuccess{packet.itemId});
}

// ---- reminders

static void onBagEnterGameEnd(const Event::EnterGameEnd& entry) {
    // A reconnect doesn't repeat this reminder, and other levels get none at login;
    // onBagPlayerDataUpdate() checks for the pill at each change of level.
    if (!entry.isRelogin && master().attributes().level == levelOfLvUpDan) Bag::checkLvUpDan();
    BagReminders& reminders = kept<BagReminders>();
    if (!reminders.isBlueprintShown) reminders.offeredBlueprint = 0;  // the answer to the blueprint's use was lost
    // This follows the reset above, so that an id left over from a lost answer can't stand in the
    // way of a new offer.
    Bag::checkMapItem();
    // Called on each entry, before the return, although only a reconnect uses the result.
    bool hasLostAnswer = network().takeLostAnswer();
    if (!entry.isRelogin) return;
    // Listeners hear of the missed changes as of an ordinary update, and onBagRefresh() below is
    // one of them. The report to the player comes after they have caught up.
    Event::BagRefresh missed = kept<BagInfo>().takeMissed();
    eventBus().dispatch(missed);
    if (hasLostAnswer) Bag::reportMissed(missed);
}

static void onBagPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::level)) Bag::checkLvUpDan();
}

// The next login may be of another player, who has declined nothing yet.
static void forgetReminders(const Event::BackLogin&) { kept<BagReminders>() = {}; }

// Only the reminders' state follows here. Blueprints are offered on entering the game and at later
// changes.
static void onBagDataIni(const Event::BagDataIni&) { kept<BagReminders>().followBag(); }

static void onBagRefresh(const Event::BagRefresh& change) {
    BagReminders& reminders = kept<BagReminders>();
    // This comes before the early return below, so the reminders follow the bag at each change.
    reminders.followBag();
    // The id alone isn't enough, since a pile can also grow. If it falls from 3 to 2, deltaCnt is
    // -1 and one blueprint has been used.
    auto isUsedBlueprint = [&](const ChangedUnit& unit) {
        return unit.itemId == reminders.offeredBlueprint && unit.deltaCnt < 0;
    };
    // The packet with the upgraded piece comes next. Until then, no second blueprint may be offered for that piece.
    if (std::ranges::any_of(change.unitList, isUsedBlueprint)) {
        reminders.offeredBlueprint = 0;
        return;
    }
    // The id is dropped once no pile in the bag has it, and then the blueprints are checked anew.
    if (!Bag::getBagUnitByItemId(reminders.offeredBlueprint)) reminders.offeredBlueprint = 0;
    Bag::checkMapItem();
}

// A single unsuitable unit stops the whole offer: of three items with one excluded from fast use,
// none is shown. A unit whose template has no row counts as unsuitable.
static void onItemFastUse(const Event::ItemFastUse& offer) {
    auto isNeverOffered = [](const BagUnit& unit) {
        const ItemRow* item = conf::item_data().find(unit.itemTId);
        return !item || item->market_ftype == MARKET_FTYPE_NO_FAST_USE;
    };
    if (std::ranges::none_of(offer.fastUseItems, isNeverOffered)) openFastUseUI(offer.fastUseItems, offer.force);
}

// On the command line a unit is written like an award: item,count,step,strength,time.
static void parseArgument(const std::string& cell, BagUnit& unit) {
    Award award;
    parseCell(cell, award);
    unit = toUnit(award);
}
static void parseArgument(const std::string& cell, std::vector<BagUnit>& units) {
    // Each call adds one unit, so a list grows cell by cell.
    parseArgument(cell, units.emplace_back());
}

// The examples are items 1 and 2 of each new player. Item 3 is a battle flag in tests, but not in the game.
static void addScreens(UIManager& screens) {
    const ScreenEntry offer{.isAnchored = true, .isCard = true, .canNotCloseByKeyEsc = true};
    // The example for BagUseUI below names the same pile, id 1 with 20 pieces, so change both
    // together.
    const BagUnit potions{.itemId = 1, .itemTId = 18020001, .cnt = 20};
    screens.add<BagUI>(Screen::BagUI, {.layout = BagUI::layout, .needCache = true, .needPrepare = true}, "ALL");
    screens.add<BagUI1>(Screen::BagUI1, {.isUnused = true});
    screens.add<BagDiscardUI>(Screen::BagDiscardUI, {.zOrder = zOrderOverOffers}, {});
    screens.add<BagUseUI>(Screen::BagUseUI, {}, 1, 20);
    screens.add<BattleFlagUI>(Screen::BattleFlagUI, {}, 3);
    screens.add<ItemFastUseUI>(Screen::ItemFastUseUI, offer, {potions});
    hud().addSlidingScreen(Screen::ItemFastUseUI);
    screens.add<LimitItemFastUseUI>(Screen::LimitItemFastUseUI, offer, potions);
    constexpr double secondsToDecide = 60;  // the offer itself closes earlier
    popUps().add(Screen::ItemFastUseUI, Turn::card, secondsToDecide);
    popUps().add(Screen::LimitItemFastUseUI, Turn::card);
}

// The capacity is 0 until the server has sent the bag. Without the first test, that state would
// count as full and show the badge.
static bool isBagFull() { return Bag::getCapacity() > 0 && Bag::getRemainCapacity() <= 0; }

namespace {

// A tap goes through openBagUI() instead of opening the screen directly, so the reminders come
// along with the window.
class BagButton : public HudPiece {
public:
    void build() override { makeHudButton(*bag, Bag::openBagUI); }

private:
    Child<Button> bag{this, "bottomright/bag"};
};

}

static const Feature bag("bag", [](Client& client) {
    hud().addPiece<BagButton>();
    // The look at expiring items runs off the main screen's clock, since time passes without any
    // event of the bag.
    hud().every(1, Bag::checkLimitTimeItemFastUse);
    client.on(onSCBagDelSuccess);
    client.hear(onBagEnterGameEnd);
    client.hear(onBagPlayerDataUpdate);
    client.hear(forgetReminders);
    client.hear(onBagDataIni);
    client.hear(onBagRefresh);
    client.hear(onItemFastUse);

    addScreens(client.uiManager);
    // The badge is tied to both events because a bag that comes whole raises only BagDataIni, and
    // a later change raises BagRefresh.
    badges().add<Event::BagDataIni, Event::BagRefresh>("bag", isBagFull);
});
