/*
 * Shows the wedding cards, keeps one of them chosen and sends the proposal once the player has
 * confirmed it. Building fills the cards from the config rows and marks the stored type, at first
 * 1. A tap on a card only moves the mark and the stored type. The button checks the target, the
 * row and the purse before it asks for confirmation, and events heard while the page is shown
 * switch between the button and the waiting label.
 */
#include "modules/marry/ui/WeddingUI.h"

#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/marry/Marry.h"
#include "modules/marry/MarryInfo.h"
#include "modules/marry/ui/MarryMainUI.h"
#include "modules/master/Master.h"

static constexpr int textPropose = 100346, textWaiting = 120312, textCostsGold = 100348, textCostsBindGold = 100349;
static constexpr int textNoBoundGold = 69912, textReallyPropose = 50140007;

struct WeddingUI::Offer : Bound {
    Child<Control> card{this, "."};
    Child<DisplayObject> mark{this, "mark"};
    Child<Image> title{this, "titleplace/title"};
    Child<ItemGrid> boyAward{this, "boyAward"}, girlAward{this, "girlAward"};
    Child<Label> cost{this, "cost"};
};

WeddingUI::Offer& WeddingUI::offer(int type) const {
    // Types count from 1 and the array from 0, so type 3 is "haohua". A new wedding type needs a
    // name here too, or the index would run past the end.
    constexpr const char* cards[] = {"wenxing", "xiqing", "haohua"};
    return rowOf<Offer>(*node->getChild(cards[type - 1]));
}

void WeddingUI::build() {
    for (int type = 1; type <= MarryDefine::weddingTypes; ++type) buildOffer(type);
    select(weddingType_);
    waiting->setString(lang(textWaiting));
    propose->setString(lang(textPropose));
    propose->onClick = [this] { askThenPropose(); };
}

static void showFirstAward(ItemGrid& cell, const Awards& awards) {
    if (!awards.empty()) cell.show(awards.front());
}

static std::string priceOf(const WeddingRow& wedding) {
    return lang(wedding.cost.kind == WeddingCost::gold ? textCostsGold : textCostsBindGold, wedding.cost.amount);
}

void WeddingUI::buildOffer(int type) {
    Offer& shownOffer = offer(type);
    // The tap is set before the row is looked up, so a card without a row can still be chosen.
    // askThenPropose() then stops at its own check of the row.
    onTap(*shownOffer.card, [this, type] { select(type); });
    const WeddingRow* wedding = MarryInfo::getWeddingTypeConfig(type);
    if (!wedding) return;

    shownOffer.title->setTexture("ui/icon/title/" + wedding->title_show + ".png");
    shownOffer.title->setFrameSize();
    showFirstAward(*shownOffer.boyAward, wedding->boy_award);
    showFirstAward(*shownOffer.girlAward, wedding->girl_award);
    shownOffer.cost->setString(priceOf(*wedding));
}

void WeddingUI::onShow() {
    showWaiting(false);
    eventBus().listen<Event::MarryRequestCallBackRefresh>(shown, [this](const auto& answer) {
        if (answer.result == 0) window.closeUI();
    });
    eventBus().listen<Event::MarryProposalSent>(shown, [this](const auto&) { showWaiting(true); });
    eventBus().listen<Event::MarryProposalFailed>(shown, [this](const auto&) { showWaiting(false); });
    // Without this, a connection lost while waiting would leave the button hidden until another
    // event or the next showing brings it back.
    eventBus().listen<Event::Disconnect>(shown, [this](const auto&) { showWaiting(false); });
}

// The button is hidden until the partner has answered, because a second proposal would change nothing.
void WeddingUI::showWaiting(bool waits) {
    waiting->setVisible(waits);
    propose->setVisible(!waits);
}

void WeddingUI::select(int chosen) {
    weddingType_ = chosen;
    for (int type = 1; type <= MarryDefine::weddingTypes; ++type) offer(type).mark->setVisible(type == chosen);
}

void WeddingUI::askThenPropose() {
    const auto& target = window.target.getTarget();
    const WeddingRow* wedding = MarryInfo::getWeddingTypeConfig(weddingType_);
    if (target.id == PlayerId::None) return refuse(textNoTarget);
    if (!wedding) return;
    // Only the purse that the row names is checked, and an exact amount is enough: a price of 500
    // passes with 500 and is refused with 499.
    auto [kind, amount] = wedding->cost;
    if (kind == WeddingCost::gold && amount > master().attributes().gold) return refuse(texts::tooLittleGold);
    if (kind == WeddingCost::bindGold && amount > master().attributes().bindGold) return refuse(textNoBoundGold);
    // The confirm handler gets its own copy of the proposal, so another choice of card or target
    // while the question is open doesn't change what is sent.
    CS_PROPOSE_MARRY proposal{target.id, weddingType_};
    showTips(shown, {.text = richLang(textReallyPropose, target.name, priceOf(*wedding)),
                     .confirm = [proposal] { network().sendMsg(proposal); }});
}
