/*
 * Connects the market to the client: it registers the handlers of the server's messages, the two
 * screens and the button in the HUD. Search results and the player's own offers go into
 * MarketInfo, which the handlers here update before they send events. An answer to a purchase
 * removes the offer from the list, while offering or withdrawing an item makes the client request
 * its own offers anew.
 */
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/SayCode.h"
#include "modules/battleScene/Hud.h"
#include "modules/item/tips/ItemCard.h"
#include "modules/market/Market.h"
#include "modules/market/MarketInfo.h"
#include "modules/market/ui/MarketSellOperateUI.h"
#include "modules/market/ui/MarketWindowUI.h"
#include "modules/master/Master.h"

static constexpr int textBought = 132047, textTakenBack = 132048, textOffered = 132049;

// Drops offers of items that this client's item table doesn't have.
static std::vector<SaleItem> knownOffers(std::vector<SaleItem> offers) {
    std::erase_if(offers, [](const SaleItem& offer) { return !conf::item_data().find(offer.itemTId); });
    return offers;
}

static void onSCSaleItemlist(const SC_SALE_ITEMLIST& page) {
    SC_SALE_ITEMLIST known = page;
    // Only the list is filtered. The page numbers and totals stay as the server counted them.
    known.list = knownOffers(page.list);
    kept<MarketInfo>().setSaleItemList(known);
}

static void onSCSaleStat(const SC_SALE_STAT& counts) { eventBus().dispatch(Event::MarketSaleStat{counts.list}); }

static void onSCSaleMyown(const SC_SALE_MYOWN& own) {
    auto before = std::exchange(kept<MarketInfo>().mySaleItemList, knownOffers(own.list));
    eventBus().dispatch(Event::MarketMySaleRefresh{});
    // The first list after login has no predecessor, so it reports nothing as gone.
    for (const SaleItem& offer : before.value_or(std::vector<SaleItem>())) {
        // Compared with the unfiltered list, so that an offer counts as gone only if the server no
        // longer sends it.
        bool isGone = !contains(own.list, offer.saleId, &SaleItem::saleId);
        if (isGone) eventBus().dispatch(Event::OfferGone{offer.saleId});
    }
}

static void showRefusal(const SC_SALE_RESPONSE& answer) {
    MarketInfo& info = kept<MarketInfo>();
    const SaleItem* offer = info.getSaleItem(answer.saleId);
    // The price is needed for this message. If the offer has left the list meanwhile, the plain
    // code is shown below.
    if (answer.code == SALE_TOO_DEAR && offer) {
        master().checkGold(offer->totalPrice);  // shows that gold is missing, and how to recharge
        return;
    }
    if (answer.code == SALE_IS_GONE) info.delSaleItem(answer.saleId, answer.operation, SaleEnd::gone);
    sayCode(answer.code);
}

static void onSCSaleResponse(const SC_SALE_RESPONSE& answer) {
    if (answer.code != 0) return showRefusal(answer);
    if (answer.operation == SaleOperation::buy) {
        kept<MarketInfo>().delSaleItem(answer.saleId, answer.operation, SaleEnd::bought);
        audioEngineManager().playEffect(Sound::INTO_BAG);
        return say(textBought);
    }
    network().sendMsg(CS_SALE_MYOWN{});
    say(answer.operation == SaleOperation::addNew ? textOffered : textTakenBack);
    if (answer.operation != SaleOperation::addNew) return;
    // On a slow line, the player may have opened the dialog for another item meanwhile.
    auto* dialog = uiManager().opened<MarketSellOperateUI>();
    if (dialog && dialog->hasOffered()) dialog->closeUI();
}

static const Feature market("market", [](Client& client) {
    client.on(onSCSaleItemlist);
    client.on(onSCSaleStat);
    client.on(onSCSaleMyown);
    client.on(onSCSaleResponse);
    client.uiManager.add<MarketWindowUI>(Screen::MarketWindowUI, {});
    client.uiManager.add<MarketSellOperateUI>(Screen::MarketSellOperateUI, {}, 1);
    hud().addButton(FUNCBTNDEFINE::MARKET, {.open = Market::openMarketWindowUI});
});
