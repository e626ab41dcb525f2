/*
 * Shows the month card's page and lets its single button buy, claim or renew, depending on the
 * state kept in MonthCardInfo. A press sends a request or starts a purchase but changes nothing on
 * the page itself. The server's answer updates the kept state, and the refresh event then redraws
 * the page from it.
 */
#include "modules/monthCard/ui/MonthCardUI.h"

#include "config/AwardRow.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "modules/firstCharge/FirstChargeDefine.h"
#include "modules/item/Award.h"
#include "modules/monthCard/MonthCard.h"
#include "modules/recharge/Recharge.h"

static constexpr int MONTH_LANG_TIP_BTN_NO_GET = 13138, MONTH_LANG_TIP_MONTH_DAYS = 13139;
static constexpr int MONTH_LANG_BTN_GET = 13136, MONTH_LANG_BTN_BUY = 13145, MONTH_LANG_BTN_ANAIN = 13148;
static constexpr int MONTH_LANG_TIP_TITLE_BUY = 13142, MONTH_LANG_TIP_TITLE_2_GET = 13147,
                     MONTH_LANG_TIP_TITLE_2_GOT = 13143, textOver = 50145002, textPrice = 100801;

void MonthCardUI::build() {
    cells_ = showIn(cellsOf(*this, "item"), conf::awardsOf(monthCardAward));
    rotate(*rays, SECONDS_OF_A_TURN);
    btnBuy->onClick = [this] { press(); };
    listen<Event::MonthCardRefresh>(&MonthCardUI::onRefresh);
}

void MonthCardUI::onShow() {
    redraw();
    // The button buys from this list, so it is requested as soon as the page is shown without one.
    if (rechargeInfo().monthCardList.empty()) Recharge::requestGoodsList();
}

void MonthCardUI::onRefresh() {
    MonthCardState state = kept<MonthCardInfo>().state;
    // A refresh that still says MONTH_STATE_GET doesn't answer the claim, so asked_ stays set
    // until the state changes.
    if (asked_ && state != MONTH_STATE_GET) {
        asked_ = false;
        if (state != MONTH_STATE_BUY) flyToBag(cells_);  // MONTH_STATE_BUY: the card has ended, and no award came
    }
    redraw();
}

void MonthCardUI::redraw() {
    const MonthCardInfo& card = kept<MonthCardInfo>();
    bool isBuying = card.state == MONTH_STATE_BUY, isOver = card.state == MONTH_STATE_OVER;
    // Follows the server's rule for selling the next card: today's award is taken, and at most
    // daysToBuyAgain days are left.
    bool isTaken = card.state == MONTH_STATE_GOT, canRenew = isTaken && card.days <= daysToBuyAgain;
    btnBuy->setVisible(!isOver);
    btnBuy->setString(lang(isBuying ? MONTH_LANG_BTN_BUY : canRenew ? MONTH_LANG_BTN_ANAIN : MONTH_LANG_BTN_GET));
    // Taken with 30 days left, for example, there is nothing to claim or renew, so a tap just
    // tells why.
    if (isTaken && !canRenew) disable(*btnBuy, [] { refuse(MONTH_LANG_TIP_BTN_NO_GET); });
    else enable(*btnBuy);
    commonUI().setRedDot(*btnBuy, card.state == MONTH_STATE_GET);

    txtTips->setVisible(!isBuying);
    txtTips->setString(lang(isOver ? textOver : isTaken ? MONTH_LANG_TIP_TITLE_2_GOT : MONTH_LANG_TIP_TITLE_2_GET));
    rtTitle2->setVisible(isBuying);
    rtTitle2->setString(lang(MONTH_LANG_TIP_TITLE_BUY));
    rtDayInfo->setString(isBuying ? "" : lang(MONTH_LANG_TIP_MONTH_DAYS, card.days));
    price->setString(isBuying ? lang(textPrice) : "");
    sprReceive->setVisible(isOver);
    constexpr int afterTheCells = 3;
    if (isOver) {
        actItemShowWithDelay_FadeTo(*sprReceive, afterTheCells, FIRST_CHARGE_ACTION_TIME_DELAY,
                                    FIRST_CHARGE_ACTION_TIME_FADE_TO);
    }
}

void MonthCardUI::press() {
    if (kept<MonthCardInfo>().state == MONTH_STATE_GET) {
        // The flight to the bag waits for the server's answer, because the award may not come.
        asked_ = network().sendMsg(CS_GET_MONTH_CARD_AWARD{});
        return;
    }
    // Both the first purchase and a renewal end here. Without a goods list there is nothing to
    // choose, and the empty result says so.
    Recharge::buyFromList([](const RechargeInfo& sold) -> std::optional<RechargeGoods> {
        if (sold.monthCardList.empty()) return {};
        return sold.monthCardList.begin()->second;
    });
}
