/*
 * Connects the shop to the client. Answers from the server are stored in shopInfo() first, and
 * then Event::ShopRefresh tells the listeners to read it again. Purchases are reported by
 * onSCShopBuy(), also those that come to light only after a reconnection. The feature at the end
 * registers the screens, the HUD button, the ways that lead to a shop tab and the tests for hints.
 */
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/Hud.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkUser.h"
#include "modules/shop/Advertisement.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopInfo.h"
#include "modules/shop/ShopLogic.h"
#include "modules/shop/ui/ShopBuyUI.h"
#include "modules/shop/ui/ShopQuickBuyUI.h"
#include "modules/shop/ui/ShopUI.h"
#include "modules/vip/Vip.h"

static void onShopDiscountRefresh(const Event::EnterGameEnd&) { network().sendMsg(CS_SHOP_DISCOUNT{}); }

// On a slow line, the player may have opened the dialog for another item meanwhile.
template <class Dialog> static void closeIfItSells(int itemTId) {
    auto* dialog = uiManager().opened<Dialog>();
    if (dialog && dialog->itemTId() == itemTId) dialog->closeUI();
}

static void onSCShopBuy(const SC_SHOP_BUY& bought) {
    constexpr int textBought = 907;
    ShopInfo& info = shopInfo();
    // The packet has the total, not the amount of this purchase. With 5 stored and 8 received, 3
    // were bought. This must be read before the new total is stored.
    int count = bought.total - info.getBuyInfoById(bought.id);
    info.setBuyInfo(bought.id, bought.total);
    const ShopRow* row = conf::shop_data().find(bought.id);
    if (!row) return warnOnce("bought what the shop doesn't sell");
    closeIfItSells<ShopBuyUI>(row->item_id);
    closeIfItSells<ShopQuickBuyUI>(row->item_id);
    audioEngineManager().playEffect(Sound::INTO_BAG);
    say(textBought, Markup(Item::colorName(row->item_id, nameOf(*row)) + "×" + std::to_string(count)));
    // getIsGray() already sees the new total here. If the row may now look different or leave its
    // place in the list, 0 is sent instead of its id.
    bool listChanges = row->is_reset == 0 || info.getIsGray(*row) != SoldOut::no;
    eventBus().dispatch(Event::ShopRefresh{listChanges ? 0 : row->id, true});
}

// Reports purchases whose answers were lost with the connection, and closes their dialogs.
static void tellUnansweredPurchases(const std::vector<ShopBuyCount>& all) {
    for (auto [id, total] : all) {
        // Only a total that has grown means a purchase; one that was reset to a lower number is
        // passed over. onSCShopBuy() stores the total, so it isn't reported twice.
        if (total > shopInfo().getBuyInfoById(id)) onSCShopBuy({id, total});
    }
}

static void onSCShopBuyInfo(const SC_SHOP_BUY_INFO& packet) {
    // This has to run before the update, which overwrites the old totals it compares with. At a
    // normal login, purchases from earlier sessions would be reported as new.
    if (master().login().isReconnecting()) tellUnansweredPurchases(packet.list);
    shopInfo().updateBuyInfo(packet);
    eventBus().dispatch(Event::ShopRefresh{});
}

static void onSCShopDiscount(const SC_SHOP_DISCOUNT& packet) {
    shopInfo().updateDiscountInfo(packet);
    eventBus().dispatch(Event::ShopRefresh{});
}

static void onSCShopBuyLog(const SC_SHOP_BUY_LOG& log) {
    const ItemRow* item = conf::item_data().find(log.itemTId);
    // Without the item's row, there is no name or description to report.
    if (!item) return;
    SdkUser::notifyGoldChange({.buyGold = log.gold,
                               .buyBindGold = log.bindGold,
                               .leftGold = log.leftGold,
                               .leftBindGold = log.leftBindGold,
                               .buyCount = log.count,
                               .itemName = item->name,
                               .desc = item->itemdes});
}

static const Feature shop("shop", [](Client& client) {
    client.hear(onShopDiscountRefresh);
    client.on(onSCShopBuy);
    client.on(onSCShopBuyInfo);
    client.on(onSCShopDiscount);
    client.on(onSCShopBuyLog);
    client.uiManager.add<ShopUI>(Screen::ShopUI, {.layout = "shop/ShopWindowUISkin"}, "gold", std::nullopt);
    client.uiManager.add<ShopBuyUI>(Screen::ShopBuyUI, {.isUnused = true}, 1001, ShopTab::gold);
    client.uiManager.add<ShopQuickBuyUI>(Screen::ShopQuickBuyUI, {}, {.itemTId = 7170001, .count = 5});
    hud().addButton(FUNCBTNDEFINE::SHOP, {.open = [] { Shop::onbuy(); }});
    const std::pair<int, ShopTab> ways[] = {
        {70, ShopTab::gold},    {108, ShopTab::fame},        {109, ShopTab::honor},   {110, ShopTab::feats},
        {111, ShopTab::lilian}, {126, ShopTab::exploration}, {129, ShopTab::jungong}, {130, ShopTab::bindGold},
    };
    for (auto [number, tab] : ways) {
        // The tab is copied into the handler, which is called long after the loop has ended.
        // Without an item, the id 0 is passed, and only the tab is given.
        gainWays().addForItem(number,
                              [tab = tab](const ItemRow* item) { return Shop::onbuy(tab, item ? item->id : 0); });
    }
    useCodes().add(126, [](const BagUnit&) { Shop::onbuy(ShopTab::exploration); });
    // Hints of this type ignore their value and make sense until this award has been taken.
    Advertisement::add(2, [](int) { return !vipInfo().checkOnceAwardGet(3); });
    // Here the value is an item's id: the hint makes sense as long as the player has at least one
    // of it.
    Advertisement::add(5, [](int itemTId) { return Bag::getCntByItemTId(itemTId) >= 1; });
});
