/*
 * Lets the player choose how many items of a bag stack to sell and at what unit price, then sends
 * the offer. Buttons and slider all end in setCount, which limits the count to the stack and
 * redraws slider, number and total. The price lives in the text of lblNumber: the keyboard edits
 * it, its change event updates the total, and sell reads it back. The stack is looked up by
 * itemId_ whenever it is needed, since the bag can change while the dialog is open. The item's tip
 * is a separate page placed beside the dialog.
 */
#include "modules/market/ui/MarketSellOperateUI.h"

#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "config/VipRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/ui/Helpers.h"
#include "modules/itemTips/EquipTipUI.h"
#include "modules/itemTips/ItemTipUI.h"
#include "modules/market/MarketDefine.h"
#include "modules/market/MarketInfo.h"
#include "modules/market/MarketLogic.h"
#include "modules/master/Bag.h"
#include "modules/numKeyboard/NumKeyboard.h"
#include "modules/vip/Vip.h"

#include <charconv>
#include <cmath>
#include <fmt/format.h>

static constexpr int textTitle = 132037, textQuantity = 132038;
static constexpr int textSell = 132043, textOffersLeft = 132039, textMinimum = 132040, textFee = 132041;
static constexpr int textLowerFee = 132042, textNoMore = 132044, textNoFewer = 132045, textNoPrice = 132046;
static constexpr int textNotInBag = 132060, textHighestPrice = 132061;
static constexpr int priceDigits = 7;
static constexpr float tipRightEdge = -4, tipLower = 5, thumb = 30;

void MarketSellOperateUI::build() {
    title->setString(lang(textTitle));
    quantity->setString(lang(textQuantity));
    unitPrice->setString(lang(textUnitPrice));
    total->setString(lang(textTotalPrice));
    btnSell->setString(lang(textSell));
    btnAdd->onClick = [this] { add(); };
    btnMinus->onClick = [this] { minus(); };
    btnSell->onClick = [this] { sell(); };
    onTap(*unitPriceInput, [this] { typePrice(); });
    lblNumber->on<Event::StringChange>([this](const auto&) { showTotal(); });
    bar->touchEnabled = true;
    // The knob and the filled part lie on the bar; with their touches off, the bar itself gets the
    // whole gesture. Its touch box is adjusted because the knob reaches past the bar at the ends.
    bar->touchChildren = false;
    bar->adjustTouchBox(thumb);
    bar->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onBarTouch(event.touch); });
}

// Ends a drag still under way, so that it can't go on changing the count of a hidden dialog.
void MarketSellOperateUI::onHide() {
    drag_.end();
    tip_.hide();
}

void MarketSellOperateUI::onClear() {
    tip_.clear();
    Panel::onClear();
}

void MarketSellOperateUI::onShow(std::int64_t itemId) {
    listen<Event::VipStateChange>([this](auto&) { showFee(); });
    listen<Event::BagRefresh>([this](auto&) {
        // Applies the limit again, as the stack may have shrunk: a count of 8 becomes 5 if 5 are
        // left. The check comes first because setCount would show a refusal for a missing stack,
        // which is also the normal result of selling all of it.
        if (Bag::getBagUnitByItemId(itemId_)) setCount(count_);
    });
    itemId_ = itemId;
    hasOffered_ = false;
    const BagUnit* unit = unitOrClose();
    if (!unit) return;
    showTip(*unit);
    showOffersLeft();
    listen<Event::MarketMySaleRefresh>([this](auto&) { showOffersLeft(); });
    // The price goes in before the count, so that the total worked out by setCount uses this
    // item's price and not that of the item shown before.
    showPriceLimits(*unit);
    setCount(1);
    showFee();
    closeOnceChanged(*this, [itemId] { return Bag::getBagUnitByItemId(itemId) != nullptr; });
}

void MarketSellOperateUI::showOffersLeft() {
    const auto& own = kept<MarketInfo>().mySaleItemList;
    // Until the player's own offers have been received, they count as 0.
    tips->setString(lang(textOffersLeft, conf::systemParam(saleLimitParam) - (own ? std::ssize(*own) : 0)));
}

const BagUnit* MarketSellOperateUI::unitOrClose() {
    const BagUnit* unit = Bag::getBagUnitByItemId(itemId_);
    if (!unit) {
        refuse(textNotInBag);
        closeUI();
    }
    return unit;
}

// ---- the item's tip, beside the dialog

void MarketSellOperateUI::showTip(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    constexpr EquipTipType type = EquipTipType::MARKET_SELL_OPERATE;
    if (Item::isGrowthLineEquip(item) || Item::isRoleEquip(item) || Item::isRune(item)) {
        auto page = pageKind<EquipTipUI>("itemTips/EquipTipUISkin");
        placeTip(static_cast<EquipTipUI*>(tip_.show("equip", page, EquipTip{.unit = unit, .tipType = type}))->card());
    } else {
        auto page = pageKind<ItemTipUI>("itemTips/ItemTipUISkin");
        placeTip(
            static_cast<ItemTipUI*>(tip_.show("item", page, ItemTip{.itemTId = item.id, .tipType = type}))->card());
    }
}

// Puts the card's top right corner 4 to the left of the dialog's background and 5 below its top.
// The anchor is allowed for: a card 300 wide with anchor x 0.5 is placed 150 left of that corner.
void MarketSellOperateUI::placeTip(ItemCard& card) {
    Vec2 corner = bg->convertToWorldSpace({tipRightEdge, bg->getContentSize().height - tipLower});
    Size size = card.getContentSize();
    Vec2 anchor = card.getAnchorPoint();
    Vec2 own = card.getParent()->convertToNodeSpace(corner);
    card.setPosition(own.x - size.width * (1 - anchor.x), own.y - size.height * (1 - anchor.y));
}

// ---- how many

void MarketSellOperateUI::setCount(std::int64_t count) {
    const BagUnit* unit = unitOrClose();
    if (!unit) return;
    count_ = std::clamp<std::int64_t>(count, 1, unit->cnt);
    float part = float(count_) / float(unit->cnt), width = bar->getContentSize().width;
    slide->setPositionX(width * part - slide->getContentSize().width / 2);
    filled->setPercent(100 * part);
    NumVal->setString(count_);
    showTotal();
}

void MarketSellOperateUI::add() {
    const BagUnit* unit = unitOrClose();
    if (!unit) return;
    if (count_ < unit->cnt) setCount(count_ + 1);
    else refuse(textNoMore);
}

void MarketSellOperateUI::minus() {
    if (count_ > 1) setCount(count_ - 1);
    else refuse(textNoFewer);
}

// A touch sets the count at once, even without moving. Touches that didn't begin a drag are
// ignored, and the last position is applied before the drag ends.
void MarketSellOperateUI::onBarTouch(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began) drag_.begin(*bar, touch.id, touch.p, [this](Vec2 at) { slideTo(at); });
    if (!drag_.active()) return;
    slideTo(touch.p);
    if (touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out) drag_.end();
}

void MarketSellOperateUI::slideTo(Vec2 finger) {
    const BagUnit* unit = unitOrClose();
    if (!unit) return;
    float part = bar->convertToNodeSpace(finger).x / bar->getContentSize().width;
    // Rounds to the nearest whole item: 0.37 of 10 gives 4. A finger beyond either end gives a
    // number below 1 or above the stack, which setCount limits.
    setCount(std::llround(std::floor(part * float(unit->cnt) + 0.5f)));
}

// ---- for how much

void MarketSellOperateUI::showPriceLimits(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    minimum_ = item.market_price;
    // Only the upper limit of growth-line equipment rises with its step: 500 at step 3 allows
    // 1500. Step 0 counts as 1, so the limit doesn't become 0.
    maximum_ = item.market_price_max * (Item::isGrowthLineEquip(item) ? std::max(1, unit.step) : 1);
    lblNumber->setString(minimum_);
    lblMinimum->setString(lang(textMinimum, minimum_));
}

// Gives 0 if the text is empty, doesn't start with a number or is too large, because from_chars
// then leaves the variable alone. sell relies on this to refuse a missing price.
static std::int64_t numberIn(const Label& label) {
    std::int64_t number = 0;
    const std::string& text = label.getString();
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

void MarketSellOperateUI::showTotal() { lblTotalNumber->setString(numberIn(*lblNumber) * count_); }

// Fees are in hundredths of a percent: 250 is shown as 2.5%. The hint names the first row of the
// VIP table with a lower fee than the player's, and is blank if there is none.
void MarketSellOperateUI::showFee() {
    int fee = saleFee(vipInfo().getVipLv());
    charge->setString(lang(textFee, fmt::format("{}%", fee / 100.0)));
    auto* lower = findIf(conf::vip_data().rows(), [fee](const VipRow& row) { return row.sale_fee < fee; });
    discount->setString(lower ? lang(textLowerFee, lower->id) : "");
}

void MarketSellOperateUI::typePrice() {
    Size size = unitPriceInput->getContentSize();
    NumKeyboard::showNumKeyboard({.label = lblNumber.get(),
                                  .at = unitPriceInput->convertToWorldSpace({size.width, size.height / 2}),
                                  .maxLength = priceDigits,
                                  .min = minimum_,
                                  .max = maximum_,
                                  .onMax = [] { refuse(textHighestPrice); }});
}

void MarketSellOperateUI::sell() {
    std::int64_t price = numberIn(*lblNumber);
    // Checked before the cooldown is taken, so a refused tap doesn't delay the next one.
    if (price == 0) return refuse(textNoPrice);
    // The message carries the price of the whole offer, not of one item: 4 at 250 are sent as
    // 1000.
    if (sellCooldown_.take()) hasOffered_ = network().sendMsg(CS_SALE_ADDNEW{itemId_, count_, price * count_});
}
