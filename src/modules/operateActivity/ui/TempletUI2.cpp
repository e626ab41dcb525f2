/*
 * Shows a sum for the activity and a list of award tiers with a claim button each. onShow stores
 * the activity's id, and showAmount and showTiers look the record up again by that id, so an event
 * handler can call them without holding a pointer. A claim only sends a message; the rows change
 * when an event for this activity arrives.
 */
#include "modules/operateActivity/ui/TempletUI2.h"

#include "core/ui/RichText.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/ui/ClaimRow.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/ui/ActivityPage.h"

static constexpr int textSum = 130630;

struct TierTexts {
    int notYet, ready, taken;
};
static constexpr TierTexts rechargeTexts{71666, 71665, 71667}, consumeTexts{71669, 71668, 71670};

namespace {
struct Tier : ClaimRow {
    Tier() : ClaimRow({.button = "getAward", .stamp = "imgGeted", .glow = effects::goLight}) {}
    Child<RichText> txtTitle{this, "txtTitle"};
};
}

void TempletUI2::build() {
    accpaytxt->setString(lang(textSum));
    // Stays hidden until onShow finds a record whose recharge_button_show is "1".
    pay->setVisible(false);
    pay->onClick = [] { master().openRechargeUI(); };
}

void TempletUI2::onShow(int activity) {
    activityId_ = activity;
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activity);
    if (!record) return;
    showServersPicture(*topbg, record->uiDesc.main_back_image);
    showActivityTime(*this, *toptime, record->cnf.end_time, activityTimeText());
    pay->setVisible(record->uiDesc.recharge_button_show == "1");
    showAmount();
    showTiers();
    content->jumpToTop();
    listen<Event::OperateActivity2AwardState>([this](const Event::OperateActivity2AwardState& change) {
        if (change.id == activityId_) showTiers();
    });
    listen<Event::ChargeOrConsume>([this](const Event::ChargeOrConsume& change) {
        if (change.id != activityId_) return;
        showAmount();
        // The tier texts contain the sum too, so a new amount means filling the rows again.
        showTiers();
    });
}

void TempletUI2::showAmount() {
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activityId_);
    if (!record) return;
    accpaytxt->setString(record->uiDesc.view_desc);
    moneytxt->setString(std::to_string(record->parm));
}

void TempletUI2::showTiers() {
    const OperateActivityRecord* record = operateActivityInfo().getActivityData(activityId_);
    if (!record) return;
    std::vector<ClaimOffer> offers;
    // Looked up by tier id because the offers are reordered below and a position in awardList no
    // longer matches a row.
    std::map<int, std::int64_t> amounts;
    for (const AwardTier& tier : record->awardList) {
        amounts[tier.id] = tier.cond_data;
        offers.push_back(
            {.id = tier.id, .claim = claimOf(tier.status), .awards = tier.item_list, .take = [this, id = tier.id] {
            network().sendMsg(CS_GET_AWARD{activityId_, id});
        }, .whyNot = [] { refuse(texts::cannotClaimYet); }});
    }
    std::ranges::sort(offers, {}, &ClaimOffer::id);
    // Every type other than ACC_CONSUME gets the recharge texts.
    const TierTexts& texts = record->cnf.activity_type == ACTIVITY_TYPE::ACC_CONSUME ? consumeTexts : rechargeTexts;
    fillClaims<Tier>(*content, readyFirst(std::move(offers)),
                     [texts, amounts, sum = record->parm](Tier& row, const ClaimOffer& offer) {
        int text = offer.claim == Claim::ready ? texts.ready : offer.claim == Claim::taken ? texts.taken : texts.notYet;
        // The text takes the tier's amount before and after the sum: a tier of 500 with a sum of
        // 300 passes 500, 300, 500.
        row.txtTitle->setString(lang(text, amounts.at(offer.id), sum, amounts.at(offer.id)));
    });
}
