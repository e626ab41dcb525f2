/*
 * Runs one shop tab: a two-column list of goods, and beside it the details, count and buy button
 * of chosen_. onShow() sets page_ before anything else, because the list, the prices and the
 * purchase read it. reload() fills the list and hands over to selectAvailable(), which ends in
 * select(); that redraws the marks in the list and then the details. A timer and the money events
 * go through refresh() instead, which updates prices, times and limits without touching the
 * selection.
 */
#include "modules/shop/ui/ShopContentUI.h"

#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Helpers.h"
#include "modules/item/Item.h"
#include "modules/item/Needed.h"
#include "modules/numKeyboard/NumKeyboard.h"
#include "modules/shop/ShopLogic.h"

static constexpr int maxDigits = 7, textLimitReached = 100431;
static constexpr Color plainPrice{255, 255, 255};

void ShopContentUI::build() {
    countText->setString(lang(ShopDefine::textCount));
    totalText->setString(lang(ShopDefine::textTotal));
    count_.build(*dec, *add, *max, *number);
    onTap(*count, [this] { typeCount(); });
    btnBuy->onClick = [this] { buy(); };
}

void ShopContentUI::onShow(const ShopChoice& choice) {
    // An unknown tab falls back to the first page, so the code below can use page_ without a
    // check.
    page_ = shopPage(choice.tab) ? shopPage(choice.tab) : &TAB_LIST[0];
    // Kept apart from chosen_, because reload() replaces chosen_ when the wanted item is sold out,
    // and the message at the end is about the wanted one.
    const ShopRow* wanted = shopInfo().getInfoByTabid(choice.itemTId, page_->id);
    chosen_ = wanted;
    buyText->setString(lang(page_->isExchange() ? 49124 : 930));
    priceIcon->setSpriteFrameByName(page_->moneyIcon());
    totalIcon->setSpriteFrameByName(page_->moneyIcon());
    listen(&ShopContentUI::onShopRefresh);
    listen<Event::PurseRefresh>(&ShopContentUI::refresh);
    every(1, [this] { refresh(); });
    reload(true);
    int place = placeIn(shopInfo().getItemByTab(page_->id), chosen_, &ShopItem::row);
    // Two items share a row, so places 3 and 4 both give (place + 1) / 2 = 2.
    if (place > 0) goodList->jumpToItemTop((place + 1) / 2);
    // An item without a limit has no value here, which also differs from 0. So the message below
    // appears just for a wanted item whose limit is used up.
    if (!wanted || shopInfo().getLeft(*wanted) != 0) return;
    say(Item::stillNeeded(wanted->item_id) == 0 ? Item::textHasIt : textLimitReached);
}

void ShopContentUI::onShopRefresh(const Event::ShopRefresh& event) {
    // An event that names an item doesn't refill the list. Checking the selection is enough, since
    // select() redraws the cells anyway.
    if (event.itemId != 0) return selectAvailable();
    const ShopRow* before = chosen_;
    // reload() ends in showChosen(), which sets the count to 1. The player's count is put back if
    // the same row is still chosen and nothing was bought.
    std::int64_t count = count_.get();
    reload(!isOnOffer(chosen_));  // after a purchase the list keeps its position
    if (chosen_ == before && !event.hasBought) count_.set(count);
}

// Leaves out showChosen(), which would set the count back to 1 each second.
void ShopContentUI::refresh() {
    goodList->refreshAllItems();
    showOffer();
}

// ---- the list

struct ShopContentUI::Goods : Bound {
    Child<Control> cell{this, "."}, priceCon{this, "priceCon"};
    Child<ItemGrid> itemIcon{this, "itemIcon"};
    Child<Label> name{this, "name"}, money{this, "money"}, time{this, "time"};
    Child<Label> curPriceTxt{this, "priceCon/curPriceTxt"};  // the former price
    Child<Image> icon{this, "curPriceIcon"}, special{this, "special"};
    Child<DisplayObject> line{this, "priceCon/line"}, soldout{this, "soldout"}, select{this, "select"};

    void showPrices(const ShopRow& row, const ShopPage& page);
};

// Both the row and SoldOut::no must match, so a row that is listed but sold out gives false, and
// so does a null row.
bool ShopContentUI::isOnOffer(const ShopRow* row) const {
    return contains(shopInfo().getItemByTab(page_->id), ShopItem{row, SoldOut::no});
}

void ShopContentUI::reload(bool jumpToTop) {
    fill(*goodList, shopInfo().getItemByTab(page_->id), [this](Goods& goods, const ShopItem& item, int) {
        show(goods, item);
    }, {.jumpToTop = jumpToTop, .columns = 2, .cell = "item"});
    selectAvailable();
}

// Keeps an item that can be bought, or selects the first that can. If all are sold out, only timeLimit selects one.
void ShopContentUI::selectAvailable() {
    if (isOnOffer(chosen_)) return select(chosen_);
    std::vector<ShopItem> items = shopInfo().getItemByTab(page_->id);  // items that can be bought come first
    // As buyable items lead the list, a sold-out first item means that nothing can be bought. On
    // timeLimit that first item is selected all the same, and showChosen() then hides its buy
    // button.
    bool any = !items.empty() && (items[0].isgray == SoldOut::no || page_->id == ShopTab::timeLimit);
    select(any ? items[0].row : nullptr);
}

// chosen_ must change before the redraw, because show() compares each row with it to place the
// mark. Choosing the same row again also sets its count back to 1.
void ShopContentUI::select(const ShopRow* row) {
    chosen_ = row;
    goodList->refreshAllItems();
    showChosen();
}

static std::string leftToBuy(const ShopRow& row) {
    constexpr int textLeft = 69904;
    // No limit and a used-up limit both become 0 here, and so give an empty text.
    std::int64_t left = shopInfo().getLeft(row).value_or(0);
    return left > 0 ? lang(textLeft, left) : "";
}

static std::string leftOf(const ShopDiscount& discount) {
    constexpr int textDaysAndHours = 69917, textTimeLeft = 12600;
    // More than a day is shown as days and hours: 183600 seconds give 2 days, and the remaining
    // 10800 / 3600 = 3 hours. Exactly one day or less is shown as a clock time.
    std::int64_t seconds = discount.endTime - gameClock().getServerTime().seconds;
    if (seconds > secondsOfDay) return lang(textDaysAndHours, seconds / secondsOfDay, seconds % secondsOfDay / 3600);
    return lang(textTimeLeft) + " " + Time::getHMSByTime(double(seconds));
}

void ShopContentUI::show(Goods& goods, const ShopItem& item) {
    const ShopRow& row = *item.row;
    const ShopDiscount* discount = shopInfo().getDiscountPriceInfoById(row.id);
    bool soldOut = item.isgray != SoldOut::no;
    goods.itemIcon->setIcon(Item::itemForOwnSex(row.item_id));
    Item::showName(*goods.name, row.item_id, nameOf(row));
    goods.showPrices(row, *page_);
    // One label serves two purposes: the time left of a discount, or else the number still to buy.
    // A sold-out item doesn't show its discount time.
    goods.time->setString(discount && !soldOut ? leftOf(*discount) : leftToBuy(row));
    goods.special->setSpriteFrameByName(signOf(row));
    goods.select->setVisible(&row == chosen_);
    goods.cell->setEffect(soldOut ? Shader::SHADER_EFFECT_TYPE_GRAY : Shader::SHADER_EFFECT_TYPE_NONE);
    goods.soldout->setEffect(Shader::SHADER_EFFECT_TYPE_NONE);
    goods.soldout->setVisible(soldOut);
    // The handler refers to the row that item points to and not to item, which need not outlive
    // this call. The row itself must stay in place as long as the cell can be tapped.
    onTap(*goods.cell, [this, &row] { select(&row); });
}

void ShopContentUI::Goods::showPrices(const ShopRow& row, const ShopPage& page) {
    bool discounted = shopInfo().getDiscountPriceInfoById(row.id);
    std::int64_t price = shopInfo().getPrice(row);
    // A discount strikes out the row's normal price, and timeLimit without a discount strikes out
    // orig. Elsewhere 0 hides the former price.
    std::int64_t former = discounted ? row.price : page.id == ShopTab::timeLimit ? row.orig : 0;
    icon->setSpriteFrameByName(page.moneyIcon());
    money->setString(std::to_string(price));
    money->setFontColor(price > page.money() ? ShopDefine::tooDear : plainPrice);
    priceCon->setVisible(former > 0);
    curPriceTxt->setString(std::to_string(former));
    strikeOut(*line, *curPriceTxt, *curPriceTxt);
}

// ---- the chosen one

void ShopContentUI::showChosen() {
    // A null chosen_ means that the tab has nothing to select. Then both sold-out signs show,
    // while a chosen item that is sold out shows just the first.
    bool soldOut = chosen_ && shopInfo().getIsGray(*chosen_) != SoldOut::no;
    for (Control* part : {univalence.get(), quantity.get(), total.get()}) part->setVisible(chosen_);
    btnBuy->setVisible(chosen_ && !soldOut);
    soldout->setVisible(!chosen_ || soldOut);
    allSold->setVisible(!chosen_);
    tips->setString(chosen_ ? leftToBuy(*chosen_) : "");
    showOffer();
    if (!chosen_) return;
    itemIcon->setIcon(Item::itemForOwnSex(chosen_->item_id));
    name->setString(nameOf(*chosen_));
    name->setFontColor(Item::getQualityStyle(chosen_->item_id).ink);
    explain->setString(chosen_->desc);
    explain->adjustMutiLineLabel();
    // Comes after showOffer(), so that the picker already has the maximum of the new item and not
    // that of the former one.
    count_.set(1);
}

void ShopContentUI::showOffer() {
    constexpr int textOfferEnds = 132717;
    std::int64_t left = chosen_ ? shopInfo().getSecondsLeft(*chosen_) : 0;
    countdown->setVisible(left > 0);
    // 93784 seconds give 1 day, then 7384 / 3600 = 2 hours, then 184 / 60 = 3 minutes.
    if (left > 0)
        countdown->setString(lang(textOfferEnds, left / secondsOfDay, left % secondsOfDay / 3600, left % 3600 / 60));
    if (!chosen_) return;
    std::int64_t one = shopInfo().getPrice(*chosen_), max = affordable(page_->money(), one);
    setPrice(*btnBuy, chosen_->id, one);
    // Where a recharge can help, the button stays enabled despite the lack of money, and buy()
    // passes that on to buyFromShop().
    if (one > page_->money() && !mayRecharge()) disable(*btnBuy, [this] { buy(); });  // a tap says why
    else enable(*btnBuy);
    price->setString(std::to_string(one));
    // The smallest of three limits counts: the money, what is left to buy, and the cap for one
    // purchase. Without a limit on the item, value_or(max) repeats the money's limit and changes
    // nothing. Money for 12 and 5 left give 5, if the cap isn't lower.
    count_.setMax(std::min<std::int64_t>({max, shopInfo().getLeft(*chosen_).value_or(max), maxBoughtAtOnce}));
    // set only if needed, because the keypad may be writing to the label
    if (count_.get() > count_.max()) count_.set(count_.max());
    // Needed even if the count stayed the same, because the price may have changed.
    showTotal();
}

void ShopContentUI::showTotal() {
    // The picker can report a change while nothing is chosen, and the price needs a row.
    if (!chosen_) return;
    totalNumber->setString(std::to_string(shopInfo().getPrice(*chosen_) * count_.get()));
    // Row and count are packed into one number. The factor exceeds the largest count, so two pairs
    // can't collide: with a cap of 99, row 7 and count 3 give 703.
    setTapTarget(*btnBuy,
                 chosen_->id * (maxBoughtAtOnce + 1) + count_.get());  // a tap meant for another count does nothing
}

void ShopContentUI::typeCount() {
    Size size = count->getContentSize();
    Vec2 beside = count->convertToWorldSpace({size.width, size.height / 2});
    // The keypad may close after the page is gone, hence the weak reference. read() takes over
    // what the keypad wrote into the label.
    auto typed = [page = WeakRef<ShopContentUI>(this)] {
        if (page) page->count_.read();
    };
    NumKeyboard::showNumKeyboard(
        {.label = number.get(), .at = beside, .maxLength = maxDigits, .min = 1, .max = count_.max(), .onClose = typed});
}

bool ShopContentUI::mayRecharge() const { return page_->id == ShopTab::gold || page_->id == ShopTab::timeLimit; }

void ShopContentUI::buy() {
    if (chosen_) buyFromShop(*chosen_, *page_, count_.get(), mayRecharge());
}
