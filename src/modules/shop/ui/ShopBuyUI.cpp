/*
 * Runs the dialog for buying one shop row. onShow keeps pointers to the chosen row and its page,
 * fills in the fixed texts and icons, and slides the dialog in. From then on purse and shop events
 * rerun refresh, which redoes price, limit and total in that order, because the later steps read
 * the price_ that showPrice stores.
 */
#include "modules/shop/ui/ShopBuyUI.h"

#include "core/Client.h"
#include "core/utils/Lang.h"
#include "modules/item/Item.h"
#include "modules/shop/ShopInfo.h"
#include "modules/shop/ShopLogic.h"

static constexpr float slideSeconds = 0.2f;

void ShopBuyUI::build() {
    txtnum->setString(lang(ShopDefine::textCount));
    txtall->setString(lang(ShopDefine::textTotal));
    count_.build(*dec, *add, *max, *itemcount, input.get());
    // Row, page and count are read at the click, so this one handler serves whichever row onShow
    // chose last.
    buyButton->onClick = [this] {
        if (purchase_.take()) buyFromShop(*row_, *page_, count_.get(), page_->id == ShopTab::gold);
    };
    close->onClick = [this] { slideOut(); };
}

void ShopBuyUI::slideIn() {
    Size window = stage().winSize();
    // Drops a slideOut still under way, whose final closeUI would otherwise close the dialog just
    // reopened.
    stopAllActions();
    setPosition(window.width, window.height / 2);
    setOpacity(0);
    using namespace engine;
    runAction(together(moveTo(slideSeconds, {window.width / 2, window.height / 2}), fadeIn(slideSeconds)));
}

void ShopBuyUI::slideOut() {
    Size window = stage().winSize();
    using namespace engine;
    auto away = together(moveTo(slideSeconds, {window.width, window.height / 2}), fadeOut(slideSeconds));
    runAction(sequence(away, call([this] { closeUI(); })));
}

void ShopBuyUI::onShow(int rowId, ShopTab tab) {
    row_ = &conf::shop_data().at(rowId);
    page_ = shopPage(tab);
    require(page_, "no page of the shop");
    title->setString(lang(page_->isExchange() ? 49124 : ShopDefine::textBuy));
    txtbuybtn->setString(title->getString());
    itemgrid->setIcon(row_->item_id);
    Item::showName(*itemname, row_->item_id, nameOf(*row_));
    itemicon->setSpriteFrameByName(page_->moneyIcon());
    itemicon2->setSpriteFrameByName(page_->moneyIcon());
    refresh();
    // Needs the maximum refresh has just set. The test is whether a limit exists, not whether it
    // is above zero: limited rows open at the maximum, unlimited ones at 1.
    count_.set(shopInfo().getLeft(*row_) ? count_.max() : 1);
    listen<Event::PurseRefresh, Event::ShopRefresh>(&ShopBuyUI::refresh);
    slideIn();
}

void ShopBuyUI::refresh() {
    constexpr int textLeftToday = 69905;
    showPrice();
    auto left = shopInfo().getLeft(*row_);
    introduce->setString(left ? lang(textLeftToday, *left) : "");
    // The tightest bound wins: money for 7 with 3 left gives 3, if maxInDialog is no lower.
    count_.setMax(std::min(
        {affordable(page_->money(), price_), left.value_or(ShopDefine::maxInDialog), ShopDefine::maxInDialog}));
    if (count_.get() > count_.max()) count_.set(count_.max());  // else what the player is typing stays
    showTotal();
}

void ShopBuyUI::showPrice() {
    price_ = shopInfo().getPrice(*row_);
    bool discounted = shopInfo().getDiscountPriceInfoById(row_->id);
    Color color = price_ > page_->money() ? ShopDefine::tooDear : ShopDefine::ShopColor;
    itemprice->setString(std::to_string(row_->price));
    // When discounted, the list price keeps the normal colour and disPriceTxt carries the too-dear
    // warning.
    itemprice->setFontColor(discounted ? ShopDefine::ShopColor : color);
    disPriceTxt->setVisible(discounted);
    disPriceTxt->setString(std::to_string(price_));
    disPriceTxt->setFontColor(color);
    redLine->setVisible(discounted);
    strikeOut(*redLine, *itemicon, *itemprice);
    itemstate->setSpriteFrameByName(signOf(*row_));
}

void ShopBuyUI::showTotal() {
    std::int64_t cost = price_ * count_.get();
    total->setString(std::to_string(cost));
    total->setFontColor(cost > page_->money() ? ShopDefine::tooDear : ShopDefine::ShopColor);
}
