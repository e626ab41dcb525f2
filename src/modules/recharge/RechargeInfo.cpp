/*
 * Turns the server's JSON list of goods into the lists that the client offers, and works out how
 * much gold a purchase brings. Entries are converted one by one, so a broken one is left out while
 * the others stay usable. The new lists are built aside and moved in at the end, so a text that
 * isn't a list leaves the old ones in place. What counts as a first purchase depends on
 * firstPayList, which is replaced together with the goods.
 */
#include "modules/master/LoginDefine.h"
#include "modules/recharge/Recharge.h"
#include "modules/sdk/SdkInfo.h"
#include "platform/base/Json.h"

// Below 2^53, so whole numbers up to here are exact in a double and fit into std::int64_t.
static constexpr double largest = 1e15;

// The web service sends numbers as numbers or as texts. None: the value is neither, or too large.
static std::optional<double> numberOf(const Value& value) {
    if (value.isNumber()) return std::abs(value.number()) < largest ? std::optional(value.number()) : std::nullopt;
    const std::string& text = value.text();
    char* end = nullptr;
    double number = std::strtod(text.c_str(), &end);
    // strtod() stops at the first character it can't use, so it must have reached the end: "12a"
    // is no number. The comparison also rejects "nan" and "inf", which strtod() accepts.
    bool isNumber = !text.empty() && end == text.c_str() + text.size() && std::abs(number) < largest;
    return isNumber ? std::optional(number) : std::nullopt;
}
// What isn't a number counts as 0, and fractions are cut off: 2.9 gives 2.
static std::int64_t wholeOf(const Value& value) { return std::int64_t(numberOf(value).value_or(0)); }

static int vipOf(const std::string& condition) {
    std::string parseError;
    // The condition is JSON within a text, such as {"vip": "3"}. An empty one means level 0.
    return condition.empty() ? 0 : int(wholeOf(parseJson(condition, &parseError)["vip"]));
}

static std::optional<RechargeGoods> goodsOf(const Value& entry, int sortId) {
    for (const char* text : {"item_id", "item_name", "item_title", "attr1", "item_icon", "attr2", "money_type"}) {
        // These texts may be empty but not absent, while the numbers below, except the amount,
        // fall back to 0.
        if (!entry[text].isText()) return {};
    }
    std::optional<double> hundredths = numberOf(entry["amount"]);
    if (!hundredths) return {};
    return RechargeGoods{.sortId = sortId,
                         .item_id = entry["item_id"].text(),
                         .price = *hundredths / 100,
                         .name = entry["item_name"].text(),
                         .tips = entry["item_title"].text(),
                         .tagType = int(wholeOf(entry["item_tab"])),
                         .nameRes = entry["attr1"].text(),
                         .iconRes = entry["item_icon"].text(),
                         .giveRes = entry["attr2"].text(),
                         .moneyType = entry["money_type"].text(),
                         .vip = vipOf(entry["display_condition"].text()),
                         .gold = wholeOf(entry["gold"]),
                         .firstGold = wholeOf(entry["first_gold"]),
                         .plusGold = wholeOf(entry["plus_gold"])};
}

static std::optional<RechargeGoods> goldGoodsOf(const Value& entry, int sortId) {
    std::optional<double> gold = numberOf(entry["gold"]);
    // The gold is given for 10 units of money, so 100 makes a ratio of 10. Less than 10 would be
    // cut to a ratio of 0.
    if (!entry["money_type"].isText() || !numberOf(entry["item_tab"]) || !gold || *gold < 10) return {};
    return RechargeGoods{.sortId = sortId,
                         .item_id = GOLD_GOODS_ID,
                         .moneyType = entry["money_type"].text(),
                         .ratio = std::int64_t(*gold / 10)};
}

// Platforms with a tag sell only goods with this tag, others only goods without one.
static bool isForPlatform(const std::string& tag, const std::string& payTag) {
    return payTag.empty() ? tag.empty() || tag == "0" : tag == payTag;
}

bool RechargeInfo::setGoodsList(const std::string& json, const std::vector<std::string>& firstPay) {
    std::string parseError;
    const Value list = parseJson(json, &parseError);
    if (!list.isList()) return false;
    const SdkUserInfo& platform = sdkInfo().getUserSdkInfo();
    GoodsList shown, cash, monthCards;
    int sortId = 0;
    for (const Value& entry : list.list()) {
        // Skipped entries count too, so sortId is the place in the server's list.
        ++sortId;
        bool isShown = entry["is_display"].text() == "1";
        // This entry may lack a name and an amount, which goodsOf() demands, so it takes its own
        // way.
        if (isShown && entry["item_id"].text() == GOLD_GOODS_ID) {
            std::optional<RechargeGoods> gold = platform.isPayGold ? goldGoodsOf(entry, sortId) : std::nullopt;
            if (gold) shown[GOLD_GOODS_ID] = *gold;
            else if (platform.isPayGold) warnOnce("goods list error");
            continue;
        }
        if (!platform.isPayGoods) continue;
        std::optional<RechargeGoods> goods = goodsOf(entry, sortId);
        const std::string& tag = entry["tag"].text();
        if (isShown && !goods) warnOnce("goods list error");
        if (!goods) continue;
        if (isShown && isForPlatform(tag, platform.payTag)) shown[goods->item_id] = *goods;
        if (!isShown && tag == "cash") cash[goods->item_id] = *goods;
        // Hidden goods aren't compared with the platform's tag, and can land in both lists.
        if (!isShown && entry["item_type"].text() == "3") monthCards[goods->item_id] = *goods;
    }
    goodsList = std::move(shown);
    cashList = std::move(cash);
    monthCardList = std::move(monthCards);
    goodsDirty = false;
    firstPayList = firstPay;
    return true;
}

bool RechargeInfo::isBought(const RechargeGoods& goods) const { return contains(firstPayList, goods.item_id); }

std::int64_t RechargeInfo::goldFrom(const RechargeGoods& goods) const {
    // Only a negative bonus is gold. With gold 60, firstGold -60 and plusGold 0 this gives 120 at
    // first, and 60 once bought.
    return goods.gold + std::max<std::int64_t>(0, -(isBought(goods) ? goods.plusGold : goods.firstGold));
}
