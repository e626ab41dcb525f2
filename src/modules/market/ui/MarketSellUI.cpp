/*
 * Shows what the player can sell beside the offers already made. cells_ draws the sellable part of
 * the bag, follows the bag's events and opens the sell dialog on a tap. onShow requests the
 * player's offers and meanwhile draws those in MarketInfo; MarketMySaleRefresh makes
 * updateMySaleList fill the list again. A timer rewrites the remaining times every second from the
 * end time stored in each row, without rebuilding the list.
 */
#include "modules/market/ui/MarketSellUI.h"

#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/bag/BagDefine.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/market/Market.h"
#include "modules/market/MarketDefine.h"
#include "modules/market/MarketLogic.h"
#include "modules/master/Master.h"

static constexpr int textMyOffers = 132030, textForSale = 132031, textNoOffers = 132032, textOffers = 132033;
static constexpr int textStallTip = 132034, textExpired = 132035, textThenExpires = 132050,
                     textNothingToSell = 50139007;

void MarketSellUI::build() {
    titleBag->setString(lang(textForSale));
    titleOffers->setString(lang(textMyOffers));
    noSaleTip->setString(lang(textNoOffers));
    noneToSell->setString(lang(textNothingToSell));
    tip->setString(lang(textStallTip));
    attention->onClick = [this] { showMarketHelp(*attention); };
    cells_.build(*lvItems1, BagDefine::PER_NUM);
    // Set before onShow fills the cells, so that items the market doesn't take never appear among
    // them.
    cells_.accepts = [](const BagUnit& unit) { return Bag::isItemCanBeSoldInMarket(unit.itemId); };
    cells_.onTap = [](const BagUnit& unit) { Market::openMarketSellOperateUI(unit.itemId); };
}

void MarketSellUI::onShow() {
    network().sendMsg(CS_SALE_MYOWN{});
    auto showHint = [this] { noneToSell->setVisible(Bag::getMarketCanBeSoldList().empty()); };
    cells_.show(BagTab::ALL);
    showHint();
    listen<Event::BagDataIni>([this, showHint](const Event::BagDataIni& event) {
        // Other bags report through the same event, but only the main one is shown here.
        if (event.bagType != BagType::BAG) return;
        cells_.reloadAll();
        showHint();
    });
    listen<Event::BagDel>([this](const Event::BagDel& event) { cells_.remove(event.delIds); });
    listen<Event::BagAdd>([this](const Event::BagAdd& event) { cells_.add(event.addIds); });
    listen<Event::BagUpdate>([this](const Event::BagUpdate& event) { cells_.update(event.refreshIds); });
    // The hint depends on the whole bag, so it is worked out here and not in the handlers for
    // single changes. showHint is captured by copy because it is local to onShow.
    listen<Event::BagRefresh>([showHint](const Event::BagRefresh&) { showHint(); });
    listen<Event::MarketMySaleRefresh>(&MarketSellUI::updateMySaleList);
    every(1, [this] { showTimes(); });
    updateMySaleList();
}

// ---- the player's offers

struct MarketSellUI::Row : Bound {
    Child<Control> row{this, "."};
    Child<ItemGrid> goods{this, "goods"};
    Child<Label> name{this, "name"}, price{this, "price"}, time{this, "time"};
    std::int64_t endTime = 0;

    // From one hour up the time is given in hours and minutes, below that in minutes and seconds:
    // 3600 seconds left still takes the first form, 3599 the second. At 0 or less the row says
    // expired but stays until the list is filled again.
    void showTime() {
        std::int64_t left = endTime - gameClock().getServerTime().seconds;
        if (left <= 0) return time->setString(lang(textExpired));
        bool isLong = left >= 3600;
        time->setString((isLong ? Time::getHMStringByTime(double(left)) : Time::getMSStringByTime(double(left))) +
                        lang(textThenExpires));
    }
};

void MarketSellUI::updateMySaleList() {
    const auto& items = kept<MarketInfo>().mySaleItemList;
    // Offers not received yet are treated like an empty list, giving a count of 0 and the hint.
    std::vector<SaleItem> offers = items.value_or(std::vector<SaleItem>());
    saleCount->setString(lang(textOffers) + std::to_string(offers.size()) + "/" +
                         std::to_string(conf::systemParam(saleLimitParam)));
    noSaleTip->setVisible(offers.empty());
    fill(*onOfferList, offers, [](Row& row, const SaleItem& offer, int) {
        showOffer(offer, *row.goods, *row.name);
        row.price->setString(offer.totalPrice);
        // Must be set before showTime, which reads it now and again on the timer.
        row.endTime = offer.endTime;
        row.showTime();
        onTap(*row.row, [offer] { showSaleTip(offer, EquipTipType::MARKET_CANCEL_SALE); });
    });
}

void MarketSellUI::showTimes() {
    for (const Ref<DisplayObject>& row : onOfferList->getItems()) rowOf<Row>(*row).showTime();
}
