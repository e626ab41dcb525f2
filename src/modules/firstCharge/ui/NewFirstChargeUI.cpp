/*
 * Fills the window from row 1 of the first-payment table and gives two buttons one shared action,
 * which claims the gift if it is ready and otherwise opens the recharge window. A claim sets
 * asked_, and the next refresh that reports the gift as taken sends the items flying to the bag.
 * Refreshes and two further events lead to redraw, which sets cells, models and buttons anew.
 */
#include "modules/firstCharge/ui/NewFirstChargeUI.h"

#include "core/ui/Effects.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "modules/firstCharge/FirstChargeDefine.h"
#include "modules/firstCharge/ui/ChargeModel.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"

static constexpr int textTake = 50128005, textTaken = 50128006;

void NewFirstChargeUI::build() {
    for (int i = 1; i <= cellCount; ++i) {
        cells_.push_back(&*awardGroup->find<ItemGrid>("item" + std::to_string(i) + "/grid"));
    }
    rotate(*raysLeft, SECONDS_OF_A_TURN);
    rotate(*raysRight, SECONDS_OF_A_TURN);
    btnClose->onClick = [this] { closeUI(); };
    btnCharge->onClick = btnGet->onClick = [this] { claimOrRecharge(); };
}

void NewFirstChargeUI::onShow() {
    FirstCharge::removeIconEffect();
    redraw();
    listen(&NewFirstChargeUI::onRefresh);
    listen<Event::FIRST_CHARGE_REFRESH_GOLD, Event::FunctionShowEnded>(&NewFirstChargeUI::redraw);
}

void NewFirstChargeUI::redraw() {
    const FirstPayRow& gift = conf::first_pay_data().at(1);
    // Stops at the shorter of the two: with five cells and three awards, the last two cells are
    // left as they are.
    for (std::size_t i = 0; i < cells_.size() && i < gift.award.size(); ++i) {
        cells_[i]->show(toAward(gift.award[i]));
        showBest(gift.award[i]);
    }
    showButtons();
}

void NewFirstChargeUI::showBest(const ChargeAward& award) {
    // Other awards appear in their cell only.
    if (award.best != ChargeAward::swordsPlace && award.best != ChargeAward::artsPlace) return;
    bool isLeft = award.best == ChargeAward::swordsPlace;
    showChargeModel(isLeft ? *modelLeft : *modelRight, award);
    (isLeft ? fightLeft : fightRight)->setString(std::to_string(award.fight));
}

// After the first recharge's phase, the buttons stay as they are.
void NewFirstChargeUI::showButtons() {
    const FirstChargeInfo& info = kept<FirstChargeInfo>();
    if (!info.isIn(FIRST_CHARGE_PHASE_FIRST)) return;
    FirstChargeState status = info.state->first_status;
    btnCharge->setVisible(status == FIRST_CHARGE_STATE_NO);
    // GET and GOT share this button and differ in its text, its red dot, its light and whether it
    // is enabled.
    btnGet->setVisible(status != FIRST_CHARGE_STATE_NO);
    btnGet->setString(lang(status == FIRST_CHARGE_STATE_GOT ? textTaken : textTake));
    if (status == FIRST_CHARGE_STATE_GOT) disable(*btnGet, [] { refuse(LANG_TIP_REWARD_GOT); });
    else enable(*btnGet);
    bool isReady = status == FIRST_CHARGE_STATE_GET;
    commonUI().setRedDot(*btnGet, isReady, -20, -20);
    showBtnEffect(*btnGet, LIGHT_OF_CLAIM, isReady);
}

void NewFirstChargeUI::claimOrRecharge() {
    const FirstChargeInfo& info = kept<FirstChargeInfo>();
    // A missing state counts as not ready, so the tap leads to the recharge window then, too.
    if (!info.state || info.state->first_status != FIRST_CHARGE_STATE_GET) return master().openRechargeUI();
    asked_ = true;
    network().sendMsg(CS_GET_CHARGE_AWARD{FIRST_CHARGE_SELECT_PAGE_REPEATED});  // for the first recharge, too
}

void NewFirstChargeUI::onRefresh(const Event::FirstChargeRefresh&) {
    const std::optional<SC_CHARGE_AWARD_INFO>& state = kept<FirstChargeInfo>().state;
    // Without asked_, each refresh after the claim would let the items fly again. A refresh that
    // arrives while the gift is still unclaimed leaves the flag set for a later one.
    if (asked_ && state->first_status == FIRST_CHARGE_STATE_GOT) {
        asked_ = false;
        flyToBag(cells_);
    }
    redraw();
}
