/*
 * Stands in for the phone's payment: it shows an order and answers with the news that the phone
 * would send. onShow() stores the order, and showPrice() redraws it whenever the chosen amount
 * changes. The answer comes from pay(), with a receipt, or from onHide() if the window closes
 * without payment.
 */
#include "modules/recharge/ui/CashierUI.h"

#include "core/dialogs/ValidWhileSame.h"
#include "core/utils/Lang.h"
#include "modules/master/LoginDefine.h"
#include "modules/master/Master.h"
#include "modules/sdk/Sdk.h"
#include "platform/base/Json.h"
#include "platform/phone/Phone.h"
#include "protocol/RechargeProtocol.h"

static constexpr int usualMoney = 10;

PayOrder CashierUI::example() {
    PayOrder order{.orderId = "1", .isCustomAmount = true};
    order.goods.set("ratio", 10);
    return order;
}

void CashierUI::build() {
    money_.build(*dec, *add, *max, *number, field.get());
    btnPay->onClick = [this] { pay(); };
}

void CashierUI::onShow(const PayOrder& order) {
    order_ = order;
    paid_ = false;
    name->setString(order.isCustomAmount ? PAY_GOLD_NAME : order.goods["name"].text());
    amount->setVisible(order.isCustomAmount);
    auto* goods = findIn(rechargeInfo().goodsList, order.goods["item_id"].text());
    // Goods that aren't in the recharge list, such as packs, count as 0 gold.
    gold_ = goods ? rechargeInfo().goldFrom(*goods) : 0;
    gets->setVisible(order.isCustomAmount || gold_ > 0);  // packs describe their contents in their names
    money_.setMax(maxMoney);
    money_.set(usualMoney);
    showPrice();
    // The day's packs change at midnight: the player must pay for what he has seen, or not at all.
    bool isOfTheDay = rechargeInfo().cashList.contains(order.goods["item_id"].text());
    closeOnceChanged(*this, isOfTheDay ? ValidWhileSame([] { return master().getOpenDays(); }) : ValidWhileSame());
}

void CashierUI::showPrice() {
    constexpr int textGets = 50165001;
    const Value& goods = order_.goods;
    price->setString("¥" + (order_.isCustomAmount ? std::to_string(money_.get()) : toJson(goods["price"])));
    // An amount of 10 at a ratio of 10 shows 100 gold.
    gets->setString(lang(textGets, order_.isCustomAmount ? money_.get() * goods["ratio"].whole() : gold_));
}

void CashierUI::pay() {
    constexpr int textPaid = 50165002;
    // Before closeUI(), or onHide() would also report that nothing was paid.
    paid_ = true;
    Value receipt;
    receipt.set("order_id", order_.orderId);
    // The server compares this with the price of the ordered goods.
    receipt.set("money", order_.isCustomAmount ? Value(money_.get()) : order_.goods["price"]);
    phone().tell(
        PhoneNews::pay,
        Value::Object{{"status", 0}, {"msg", lang(textPaid)}, {"isCallServer", true}, {"ext", toJson(receipt)}});
    closeUI();
}

void CashierUI::onHide() {
    constexpr int textNotPaid = 50165003;
    // Also reached when the window closes by itself because the day has changed.
    if (!paid_) phone().tell(PhoneNews::pay, Value::Object{{"status", 1}, {"msg", lang(textNotPaid)}});
}
