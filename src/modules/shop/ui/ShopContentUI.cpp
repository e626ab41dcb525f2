#include "modules/shop/ui/ShopContentUI.h"

#include "core/Client.h"
#include "core/utils/Lang.h"
#include "core/utils/Time.h"
#include "modules/item/Item.h"
#include "modules/item/ItemDefine.h"
#include "modules/master/Master.h"
#include "modules/numKeyboard/NumKeyboard.h"
#include "modules/shop/ShopLogic.h"

static constexpr int mostDigits = 7, secondsOfDay = 86400;
static constexpr Color plainPrice{255, 255, 255};

// One of the two in a line.
struct ShopContentUI::Goods : Bound {
    Child<ItemGrid> itemIcon{this, "itemIcon"};
    Child<Label> name{this, "name"}, money{this, "money"}, money2{this, "money2"}, time{this, "time"};
    Child<Image> icon{this, "curPriceIcon"}, icon2{this, "curPriceIcon2"}, special{this, "special"};
    Child<DisplayObject> redLine{this, "redLine"}, line{this, "priceCon/line"};
    Child<DisplayObject> soldout{this, "soldout"}, select{this, "select"};
    Child<Control> priceCon{this, "priceCon"};
    Child<Label> curPriceTxt{this, "priceCon/curPriceTxt"};
    ShopItem item{};
    bool discounted = false, hears = false;
};

static ShopInfo& info() { return moduleInfo<ShopInfo>(); }

void ShopContentUI::build() {
    goodList->setCallBack([this](DisplayObject& line, int number) { fillLine(static_cast<Control&>(line), number); });
    count_.build(*dec, *add, *max, *number);
    bindClickEvent(*count, [this](const TouchRecord&) { typeCount(); });
    btnBuy->onClick = [this] { buy(); };
}

void ShopContentUI::onShow(ShopTab tab) {
    page_ = shopPage(tab) ? shopPage(tab) : &TAB_LIST[0];
    chosen_ = nullptr;
    buyText->setString(lang(page_->isExchange() ? 49124 : 930));
    priceIcon->setSpriteFrameByName(page_->moneyIcon());
    totalIcon->setSpriteFrameByName(page_->moneyIcon());
    listen(&ShopContentUI::onShopRefresh);
    listen<Event::PurseRefresh>(&ShopContentUI::tick);
    every(1, [this] { tick(); });
    reload();
}

void ShopContentUI::onShopRefresh(const Event::ShopRefresh& event) {
    if (event.itemId == 0) return reload();
    choose();
    goodList->refreshAllItems();
}

// ---- the list

void ShopContentUI::reload() {
    items_ = info().getItemByTab(page_->id);
    choose();
    goodList->setDataCount(int(items_.size() + 1) / 2);
}

// The one that was chosen, if it can still be bought; else the first that can.
void ShopContentUI::choose() {
    auto canBeBought = [](const ShopItem& item) { return item.isgray == SoldOut::no; };
    auto same = std::ranges::find(items_, ShopItem{chosen_, SoldOut::no});
    auto first = std::ranges::find_if(items_, canBeBought);
    if (same != items_.end()) select(chosen_);
    else if (first != items_.end()) select(first->row);
    else select(page_->id == ShopTab::timeLimit && !items_.empty() ? items_[0].row : nullptr);
}

void ShopContentUI::select(const ShopRow* row) {
    chosen_ = row;
    showChosen();
    for (const Ref<DisplayObject>& line : goodList->getAllItems()) {
        static_cast<Control&>(*line).eachChild([&](DisplayObject& cell) {
            Goods& goods = rowOf<Goods>(cell);
            goods.select->setVisible(goods.item.row && goods.item.row == chosen_);
        });
    }
}

void ShopContentUI::fillLine(Control& line, int number) {
    for (int side : {1, 2}) {
        auto* cell = static_cast<Control*>(line.getChild("item" + std::to_string(side)));
        std::size_t place = std::size_t(2 * number + side - 3);
        Goods& goods = rowOf<Goods>(*cell);
        if (!std::exchange(goods.hears, true)) {
            bindClickEvent(*cell, [this, &goods](const TouchRecord&) { select(goods.item.row); });
        }
        cell->setVisible(place < items_.size());
        if (place >= items_.size()) continue;
        cell->setEffect(items_[place].isgray == SoldOut::no ? 0 : int(engine::Effect::gray));
        fill(goods, items_[place]);
    }
}

void ShopContentUI::fill(Goods& goods, const ShopItem& item) {
    const ShopRow& row = *item.row;
    goods.item = item;
    goods.discounted = info().getDiscountPriceInfoById(row.id);
    std::int64_t price = info().getPrice(row), orig = page_->id == ShopTab::timeLimit ? row.orig : 0;
    std::int64_t before = goods.discounted ? row.price : orig;
    Color color = price > page_->money() ? tooDear : plainPrice;

    goods.name->setString(row.name);
    goods.name->setFontColor(Item::getItemQuality(row.item_id).color);
    goods.itemIcon->setIcon(row.item_id);
    goods.select->setVisible(&row == chosen_);
    goods.soldout->setVisible(item.isgray != SoldOut::no);
    goods.soldout->setEffect(0);
    std::string tip = shopTip(goods.discounted ? DISCOUNT_STATE : row.state);
    goods.special->setVisible(!tip.empty());
    if (!tip.empty()) goods.special->setSpriteFrameByName(tip);

    // A time-limited thing shows its former price first, struck out; a discount has it behind the new one.
    bool formerFirst = before > 0 && !goods.discounted;
    goods.icon->setSpriteFrameByName(page_->moneyIcon());
    goods.money->setString(std::to_string(formerFirst ? before : price));
    goods.money->setFontColor(formerFirst ? plainPrice : color);
    goods.redLine->setVisible(formerFirst);
    goods.icon2->setVisible(formerFirst);
    goods.money2->setVisible(formerFirst);
    if (formerFirst) {
        goods.icon2->setSpriteFrameByName(page_->moneyIcon());
        goods.money2->setString(std::to_string(price));
        goods.money2->setFontColor(color);
        float end = goods.money->getPositionX() + goods.money->getContentSize().width;
        goods.redLine->setContentSize({end - goods.icon->getPositionX(), goods.redLine->getContentSize().height});
    }
    goods.priceCon->setVisible(goods.discounted);
    if (goods.discounted) {
        goods.curPriceTxt->setString(std::to_string(before));
        float width = goods.curPriceTxt->getContentSize().width + 8;
        goods.line->setContentSize({width, goods.line->getContentSize().height});
    }
    showTime(goods);
}

// How long a discount still runs, or how many may still be bought.
void ShopContentUI::showTime(Goods& goods) {
    const ShopRow& row = *goods.item.row;
    const ShopDiscount* discount = info().getDiscountPriceInfoById(row.id);
    auto left = info().getLeft(row);
    std::string text;
    if (discount && goods.item.isgray == SoldOut::no) {
        std::int64_t seconds = std::max<std::int64_t>(0, discount->endTime - gameClock().getServerTime().seconds);
        if (seconds > secondsOfDay) text = lang(69917, seconds / secondsOfDay, seconds % secondsOfDay / 3600);
        else text = lang(12600) + Time::getHMSByTime(double(seconds));
    } else if (left && *left > 0) {
        text = lang(69904, *left);
    }
    goods.time->setString(text);
}

// Time has passed, or there is more or less in the purse.
void ShopContentUI::tick() {
    bool discountsChanged = false;
    for (const Ref<DisplayObject>& line : goodList->getAllItems()) {
        static_cast<Control&>(*line).eachChild([&](DisplayObject& cell) {
            Goods& goods = rowOf<Goods>(cell);
            if (!goods.item.row || !cell.isVisible()) return;
            bool changed = goods.discounted != bool(info().getDiscountPriceInfoById(goods.item.row->id));
            discountsChanged |= changed;
            fill(goods, ShopItem(goods.item));
        });
    }
    showCountdown();
    if (!chosen_) return;
    if (discountsChanged) return showChosen();
    limitCount();
    if (count_.get() > count_.most()) count_.set(count_.most());
}

// ---- the chosen one

void ShopContentUI::showChosen() {
    bool any = chosen_;
    for (Control* part : {univalence.get(), quantity.get(), total.get()}) part->setVisible(any);
    SoldOut gray = any ? info().getIsGray(*chosen_) : SoldOut::no;
    btnBuy->setVisible(any && gray == SoldOut::no);
    soldout->setVisible(any && gray != SoldOut::no);
    tips->setString("");
    showCountdown();
    if (!any) return;

    auto left = info().getLeft(*chosen_);
    itemIcon->setIcon(chosen_->item_id);
    name->setString(chosen_->name);
    name->setFontColor(Item::getItemQuality(chosen_->item_id).ink);
    price->setString(std::to_string(info().getPrice(*chosen_)));
    explain->setString(chosen_->desc);
    explain->adjustMutiLineLabel();
    if (left && *left > 0) tips->setString(lang(69904, *left));
    limitCount();
    count_.set(1);
}

void ShopContentUI::limitCount() {
    std::int64_t one = info().getPrice(*chosen_), most = one > 0 ? page_->money() / one : mostAtOnce;
    count_.setMost(std::min(most, info().getLeft(*chosen_).value_or(most)));
}

// Until the end of a row's last day.
static std::int64_t secondsLeft(const ShopRow& row) {
    ServerTime now = gameClock().getServerTime();
    int today = master().getOpenDays();
    if (row.reset_open_day != 1 && row.end_open_day <= 0) return 0;
    int days = row.reset_open_day == 1 ? (7 - today % 7) % 7 : row.end_open_day - today;
    return std::int64_t(days + 1) * secondsOfDay - (now - Time::getZoreTime(now));
}

void ShopContentUI::showCountdown() {
    std::int64_t left = chosen_ && page_->id == ShopTab::timeLimit ? secondsLeft(*chosen_) : 0;
    countdown->setVisible(left > 0);
    if (left > 0) countdown->setString(lang(132717, left / secondsOfDay, left % secondsOfDay / 3600, left % 3600 / 60));
}

void ShopContentUI::showTotal() {
    if (chosen_) totalNumber->setString(std::to_string(info().getPrice(*chosen_) * count_.get()));
}

void ShopContentUI::typeCount() {
    Size size = count->getContentSize();
    Vec2 beside = count->convertToWorldSpace({size.width, size.height / 2});
    auto typed = [page = WeakRef<ShopContentUI>(this)] { if (page) page->count_.read(); };
    NumKeyboard::showNumKeyboard({.label = number.get(), .at = beside, .maxLength = mostDigits, .min = 1,
                                  .max = count_.most(), .onClose = typed});
}

void ShopContentUI::buy() {
    bool mayRecharge = page_->id == ShopTab::gold || page_->id == ShopTab::timeLimit;
    if (chosen_) buyFromShop(*chosen_, *page_, count_.get(), mayRecharge);
}
