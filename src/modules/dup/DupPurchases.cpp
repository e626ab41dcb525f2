// Buying attempts for advance dungeons, resets of the experience dungeon, and stamina. The VIP level decides how many
// the player can buy in a day.

#include "config/SystemParamRow.h"
#include "config/VipRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/DupLogic.h"
#include "modules/master/Master.h"
#include "modules/vip/Vip.h"
#include "protocol/PlayerProtocol.h"

namespace Dup {

static constexpr int textToRecharge = 39002;
static constexpr int textNoMoreToday = 111252, textHigherVip = 111253, textAskedToBuy = 111254;
static constexpr int textBuyAttempt = 111255, textBuyAttemptTitle = 111256;
static constexpr int textNoNeedToReset = 132073, textBuyReset = 132087, textBuyResetTitle = 132078, textReset = 103171;
static constexpr int textStaminaTitle = 70394, textStaminaVip = 70395, textBuyStamina = 70396, textNeedsGold = 89343;
static constexpr int textNoStaminaPurchaseLeft = 12423, textLackOfStamina = 70397, textIsFull = 69903;

static void openRecharge() { master().openRechargeUI(); }

static int ownVip() { return int(master().attributes().vip); }
static const VipRow* ownVipRow() { return conf::vip_data().find(ownVip()); }

// Called when today's purchases are used up. The member pointer names the VipRow column that
// limits them, so the same offer serves attempts and resets. If no higher level allows more, the
// player is only told so.
static void pointToHigherVip(int VipRow::* purchases) {
    std::optional<int> level = Vip::nextLevelAllowingMore(purchases);
    if (!level) return refuse(textNoMoreToday);
    showTips(windowInFront, {.text = lang(textHigherVip, *level),
                             .validWhileSame = ownVip,
                             .confirm = openRecharge,
                             .yes = lang(texts::ok),
                             .no = lang(texts::no)});
}

// Returns the action for a "yes" button. Price and request are copied, as the button is pressed
// after the caller has returned.
static Call<void()> paying(int price, auto request) {
    return [=] {
        // The gold is checked at the moment of confirming, not when the offer opened. The order
        // matters: nothing is sent without enough gold, and the message appears only if the
        // sending succeeded.
        if (master().checkGold(price) && network().sendMsg(request)) say(textAskedToBuy);
    };
}

static int maxAdvancePurchases() {
    // Without a row for the player's VIP level, a general limit from the system parameters
    // applies.
    return ownVipRow() ? ownVipRow()->jinjie_num : conf::systemParam(DupDefine::paramAdvancePurchases);
}

// Clamped at 0, as the limit can be below the number already bought.
int advanceTimesToBuy() { return std::max(0, maxAdvancePurchases() - dupInfo().advanceResetTimes); }

void getExtAdvanceTimesSB() {
    int bought = dupInfo().advanceResetTimes, limit = maxAdvancePurchases();
    // Prices are listed by the number of the purchase: after 2 purchases, row 3 has the price of
    // the next. A missing row is treated like a reached limit.
    const AdvancePriceRow* price = conf::jinjie_num_config().find(std::int64_t(bought) + 1);
    if (bought >= limit || !price) return pointToHigherVip(&VipRow::jinjie_num);
    // The offer names a price and a remaining count, so it stays valid only while the purchases
    // and the VIP level on which they rest are unchanged.
    showTips(windowInFront, {.text = lang(textBuyAttempt, price->gold, bought, limit - bought),
                             .validWhileSame = [] { return std::pair(dupInfo().advanceResetTimes, ownVip()); },
                             .title = lang(textBuyAttemptTitle),
                             .confirm = paying(price->gold, CS_DUP_ADVANCE_BUY_COUNT{}),
                             .yes = lang(texts::ok),
                             .no = lang(texts::no)});
}

// The offer to reset the waves closes when this changes.
static std::tuple<int, int, int> stateOfResets() {
    const ExpDupInfo& exp = dupInfo().expDupInfo;
    return {exp.buyResetNum, exp.isNeedReset, ownVip()};
}

void getExtAdvanceTimes() {
    const ExpDupInfo& exp = dupInfo().expDupInfo;
    // Asked first, so that a player who has nothing to reset isn't sent to buy a higher VIP level.
    if (exp.isNeedReset == 0) return refuse(textNoNeedToReset);
    // Unlike the advance attempts, there is no general limit here: without a VIP row no reset can
    // be bought.
    int limit = ownVipRow() ? ownVipRow()->exp_dup : 0;
    if (exp.buyResetNum >= limit) return pointToHigherVip(&VipRow::exp_dup);
    int price = conf::systemParam(DupDefine::paramExpResetPrice);
    showTips(windowInFront, {.text = lang(textBuyReset, price, limit - exp.buyResetNum),
                             .validWhileSame = stateOfResets,
                             .title = lang(textBuyResetTitle),
                             .confirm = paying(price, CS_DUP_EXP_RESET{}),
                             .yes = lang(textReset),
                             .no = lang(texts::no)});
}

static void offerRecharge(std::string text) {
    showTips(windowInFront, {.text = std::move(text), .validWhileSame = [] {
        // More gold or another VIP level may make the recharge needless, so either change ends the
        // offer.
        return std::pair(master().attributes().gold, ownVip());
    }, .title = lang(textStaminaTitle), .confirm = openRecharge, .yes = lang(textToRecharge)});
}

// Runs after "yes", with the price that the player saw. Too little gold leads to the recharge
// offer instead of a request.
static void payForStamina(int price) {
    if (master().attributes().gold >= price) return void(network().sendMsg(CS_MULITDUP_BUY_STAMINA{}));
    offerRecharge(lang(textNeedsGold, price));
}

static std::pair<int, int> timesBoughtAndAllowed() {
    const std::optional<DupStamina>& stamina = getMultiDupStaminaInfo();
    return stamina ? std::pair(stamina->buyTimes, stamina->maxBuyTimes) : std::pair(0, 0);
}

// The second check reads the stamina as it is right after the offer. A player who has yet to
// confirm the purchase gets false, so the caller must drop the action and let him start it again.
bool hasStaminaOrOffer() {
    if (!checkStamina()) buyStamina();
    return checkStamina();
}

// Tries three things in turn: a purchase if some are left today, a recharge if a higher VIP level
// would allow more, and otherwise a refusal. `why` only chooses the words of that refusal. With 1
// of 3 purchases used, `left` is 2 and the purchase is offered.
void buyStamina(DupDefine::AddStaminaType why) {
    const std::optional<DupStamina>& stamina = getMultiDupStaminaInfo();
    if (!stamina) return;
    if (checkStaminaOverflow()) return refuse(textIsFull);  // the server would refuse the purchase
    if (int left = stamina->maxBuyTimes - stamina->buyTimes; left > 0) {
        // The price is copied into the confirmation, so the amount checked later is the one in the
        // text.
        int price = stamina->cost, amount = conf::systemParam(DupDefine::paramStaminaBought);
        showTips(windowInFront, {.text = lang(textBuyStamina, stamina->buyTimes, left, price, amount),
                                 .validWhileSame = timesBoughtAndAllowed,
                                 .title = lang(textStaminaTitle),
                                 .key = "buyStamina",
                                 .price = price,
                                 .confirm = [price] { payForStamina(price); }});
    } else if (auto level = Vip::levelAllowingMore(&VipRow::buy_physical, 1, std::max(0, stamina->maxBuyTimes))) {
        offerRecharge(lang(textStaminaVip, *level));
    } else {
        refuse(why == DupDefine::AddStaminaType::buy ? textNoStaminaPurchaseLeft : textLackOfStamina);
    }
}

}
