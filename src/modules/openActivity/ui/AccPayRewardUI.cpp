/*
 * Lists the awards for the day's recharge and claims them. refresh joins the states in
 * chargeFeedback with their configured rows, and runs when the page is shown, when the paid sum
 * changes and when the feedback changes. Both kinds of page read the same chargeFeedback, and
 * isLoop decides which kind of feedback fills the list.
 */
#include "modules/openActivity/ui/AccPayRewardUI.h"

#include "core/utils/SharedTexts.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "modules/openActivity/ui/RewardRow.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textReady = 86311, textNotReached = 86312, textTaken = 86313;

void AccPayRewardUI::build() {
    pay->onClick = [] { master().openRechargeUI(); };
    listen<Event::FIRST_CHARGE_REFRESH_GOLD, Event::ChargeFeedbackRefresh>(&AccPayRewardUI::refresh);
}

void AccPayRewardUI::onShow() {
    refresh();
    items->jumpToTop();
}

static const PayFeedbackRow* rowOf(int award) {
    return OpeningWeek::payFeedback(openActivityInfo().chargeFeedback.id, award);
}

void AccPayRewardUI::refresh() {
    countdown(*this, *toptime, Time::onDay(gameClock().getServerTime(), 0, 1), {.text = timeLeft});
    const OpenActivityInfo& info = openActivityInfo();
    std::int64_t paid = master().attributes().dayCharge;
    moneytxt->setString(std::to_string(paid));
    std::vector<ClaimOffer> offers;
    bool isMine = isLoop() ? info.isChargeFeedBackLoop() : info.isChargeFeedback7();
    for (const RewardStatus& award : info.chargeFeedback.awards) {
        const PayFeedbackRow* row = rowOf(award.id);
        // A feedback of the other kind leaves the list empty. Awards without a configured row are
        // left out too, so the row looked up again below is never null.
        if (!isMine || !row) continue;
        offers.push_back(
            {.id = award.id, .claim = claimOf(award.status), .awards = toAwards(row->awards), .take = [id = award.id] {
            network().sendMsg(CS_GET_CHARGE_FEEDBACK_AWARD{id});
        }, .whyNot = [] { refuse(texts::cannotClaimYet); }});
    }
    // Orders the awards by id before readyFirst brings forward those that can be claimed.
    std::ranges::sort(offers, {}, &ClaimOffer::id);
    fillClaims<RewardRow>(*items, readyFirst(std::move(offers)), [paid](RewardRow& row, const ClaimOffer& offer) {
        int text = offer.claim == Claim::taken ? textTaken : offer.claim == Claim::ready ? textReady : textNotReached;
        int need = rowOf(offer.id)->num;
        row.desc->setString(lang(text, need, paid, need));
    });
}
