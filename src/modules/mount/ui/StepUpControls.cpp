/*
 * Sends attempts at the next step, singly or as an automatic run, and shows what one costs. Both
 * ways pass through canTryOrSay() and sendTry(), which sets awaitsAnswer_. The answer comes back
 * through onStar(), onMiss() or the refusal event; each clears the flag, and the first two
 * continue a run that is still on. A star continues it at once, a miss after a pause that shrinks
 * from one attempt to the next. The pause is a delayed call on the consume text, so stopping that
 * text's actions cancels it.
 */
#include "modules/mount/ui/StepUpControls.h"

#include "core/SystemEvents.h"
#include "core/base/Shader.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/Offline.h"
#include "core/net/Network.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/guide/GuideArrow.h"
#include "modules/item/Item.h"
#include "modules/item/Tips.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/ui/MountContentUINew.h"
#include "modules/shop/Shop.h"

static constexpr double firstPause = 0.5, pauseShrinks = 0.05, shortPause = 0.1;
// Up to this player level, a run that ends without material doesn't offer to buy any.
static constexpr int levelOfOffers = 48;

void StepUpControls::build() {
    bind(page_, "newMountUI");
    advanceOneTime->onClick = [this] { onLevelUp(); };
    advanceOneKey->onClick = [this] { run_.isOn() ? stopRun() : startRun(); };
    autoBuy->onChange = [this](bool) { updateMaterialShow(); };
    consume->onClick = [this](const RichTextElement&) {
        if (const StepRow* row = page_.stepRow()) Item::showItemTipUI(row->material());
    };
}

void StepUpControls::listen() {
    Scope& shown = page_.scope();
    // sendTry() dispatches this event too, so a failed request ends up here. The flag is cleared
    // first because no other answer will follow.
    eventBus().listen<Event::MountStepRefused>(shown, [this](const auto&) {
        awaitsAnswer_ = false;
        stopRun();
    });
    // If the flag stayed set after a lost connection, startRun() would keep waiting for an answer
    // instead of sending an attempt.
    eventBus().listen<Event::Disconnect>(shown, [this](const auto&) { awaitsAnswer_ = false; });
    run_.listen(shown, [this] { stopRun(); });
    eventBus().listen<Event::BagRefresh>(shown, [this](const auto&) { updateMaterialShow(); });
    eventBus().listen<Event::ShopRefresh>(shown, [this](const auto&) { updateMaterialShow(); });
    eventBus().listen<Event::CloseQuickBuyUI>(shown, [this](const auto&) { onShowBuyEffect(); });
}

void StepUpControls::reset() {
    autoBuy->setSelected(false, CheckBox::Tell::nobody);
    awaitsAnswer_ = false;
    stopRun();
}

void StepUpControls::refresh() {
    updateMaterialShow();
    bool isTop = page_.line().bigStep() == page_.kind().maxStep();
    // The order of the conditions matters: canTryOrSay() can open an offer to recharge, so it is
    // asked only during a run, below the top step and with no answer outstanding.
    if (run_.isOn() && (isTop || (!awaitsAnswer_ && !canTryOrSay()))) stopRun();
    updateAdavanceBtn();
}

// ---- an attempt

std::int64_t StepUpControls::missingMaterial() const {
    // If 10 are needed and 7 owned, 3 are missing; with 12 owned the result is 0, not -2. Without
    // a row nothing counts as missing, so a positive result also proves that stepRow() is set.
    const StepRow* row = page_.stepRow();
    return row ? std::max<std::int64_t>(0, row->material_num - MountInfo::ownedMaterial(page_.kind().sType)) : 0;
}

// A price in bound gold can be paid with both kinds of gold. If the player has too little, offers to recharge.
bool StepUpControls::checkMoney() const {
    // Needs a row. canTryOrSay() gets here only when material is missing, which implies one.
    Shop::Price price = Shop::getPrice(page_.stepRow()->material());
    const PlayerData& player = master().attributes();
    auto cost = [this](std::int64_t each, std::optional<std::int64_t> discounted) {
        // A discounted price replaces the normal one. At 20 each, discounted to 15, 3 missing
        // pieces cost 45.
        return discounted.value_or(each) * missingMaterial();
    };
    // With a cost of 45, 10 bound gold and 35 gold are just enough. If this fails, plain gold
    // alone must cover the gold price, and an item without a gold price can't be bought.
    if (price.bindGold && cost(*price.bindGold, price.bindGoldDis) <= player.bindGold + player.gold) return true;
    return price.gold && master().checkGold(cost(*price.gold, price.goldDis));
}

bool StepUpControls::canTryOrSay() const { return missingMaterial() == 0 || (autoBuy->getSelected() && checkMoney()); }

// With automatic buying, only gold can be missing.
void StepUpControls::offerMaterial(int abovePlayerLevel) const {
    if (autoBuy->getSelected() || master().attributes().level <= abovePlayerLevel) return;
    // The row is dereferenced unchecked, so call this only after canTryOrSay() has failed.
    Shop::quickBuy({.itemTId = page_.stepRow()->material(), .count = int(missingMaterial()), .close2Func = [] {
        uiManager().closeUI(Screen::MountUI);
    }});
}

void StepUpControls::sendTry() {
    run_.send([this] {
        // The flag takes the result of sendMsg(). The server is also told whether automatic buying
        // is on.
        awaitsAnswer_ = network().sendMsg(CS_ADVANCED_STEP{page_.kind().sType, autoBuy->getSelected()}, {},
                                          [] { eventBus().dispatch(Event::MountStepRefused{}); });
    });
}

void StepUpControls::onLevelUp() {
    constexpr int textRunGoes = 86014, textTooFast = 84506;
    if (page_.isCelebrating() || page_.awaitsLine() || sayIfOffline()) return;
    if (run_.isOn()) return refuse(textRunGoes);
    pauseBetweenTries_ = firstPause;
    run_.rememberTap();
    // canTryOrSay() comes first, so a player without material gets the offer even while an upgrade
    // is marked as under way.
    if (!canTryOrSay()) offerMaterial();
    else if (mountInfo().isLevelUpgrading) refuse(textTooFast);
    else sendTry();
}

// ---- the automatic run

// If an attempt is still under way, its answer continues the run.
void StepUpControls::startRun() {
    if (page_.awaitsLine() || sayIfOffline()) return;
    // The run must be on before continueRun(), which may end it at once through stopRun().
    run_.start();
    if (!awaitsAnswer_) continueRun(0);
    updateAdavanceBtn();
    page_.checkNewGuide();
}

void StepUpControls::stopRun() {
    // May be called without a run; the guide is then left alone. awaitsAnswer_ stays as it is, so
    // a run restarted before the answer arrives doesn't send a second request.
    bool wasRunning = run_.stop();
    consume->stopAllActions();  // also ends the pause before the next attempt
    updateAdavanceBtn();
    if (wasRunning) page_.checkNewGuide();
}

void StepUpControls::continueRun(int offersAbovePlayerLevel) {
    if (canTryOrSay()) return sendTry();
    // At the very start a lack of material leads straight to the offer, at any player level above
    // 0. Later the run says why it ends, and offers material only above levelOfOffers.
    bool hasBegun = offersAbovePlayerLevel > 0;  // startRun() passes 0
    if (hasBegun && !autoBuy->getSelected()) say(texts::noMaterial);
    // Ends the run before the offer opens, so the buttons already show the idle state behind it.
    stopRun();
    offerMaterial(offersAbovePlayerLevel);
}

void StepUpControls::onStar() {
    awaitsAnswer_ = false;
    if (run_.isOn()) continueRun(levelOfOffers);
}

void StepUpControls::onMiss() {
    awaitsAnswer_ = false;
    // Drops a pause that is still pending, so that two attempts can't be queued at once.
    consume->stopAllActions();
    if (run_.isOn()) consume->delayCall([this] { tryAfterPause(); }, float(pauseBetweenTries_));
}

void StepUpControls::tryAfterPause() {
    continueRun(levelOfOffers);
    // Shrinks only after the attempt, so the pauses go 0.5, 0.45, 0.4 and so on. The test precedes
    // the subtraction, so the last value can fall below shortPause.
    if (pauseBetweenTries_ > shortPause) pauseBetweenTries_ -= pauseShrinks;
}

// ---- display

// If material will be bought, shows the price instead of the owned amount.
void StepUpControls::updateMaterialShow() {
    constexpr int textCost = 132200, textOwned = 132206, textPrice = 50146003;
    constexpr Color enough{0, 255, 0}, tooFew{255, 80, 64};
    const StepRow* row = page_.stepRow();
    if (!row) return;
    updateTapCost();
    int material = row->material();
    Markup owned = rt::color(enough, std::to_string(MountInfo::ownedMaterial(page_.kind().sType)));
    Shop::Price each = Shop::getPrice(material);
    bool buys = missingMaterial() > 0 && autoBuy->getSelected() && each.gold;
    // The discounted price wins if there is one. With 3 pieces missing at 20 each, the text shows
    // 60.
    std::int64_t price = each.goldDis.value_or(each.gold.value_or(0));
    consume->setString(lang(textCost) +
                       rt::link(0, "", Item::getItemName(material), Item::getQualityStyle(material).color) +
                       rt::color(missingMaterial() == 0 ? enough : tooFew, "×" + std::to_string(row->material_num)) +
                       (buys ? richLang(textPrice, price * missingMaterial()) : richLang(textOwned, owned)));
}

// The guard against hurried taps: a new price blocks the buttons for a while, a new caption or a mere offer doesn't.
void StepUpControls::updateTapCost() {
    const StepRow* row = page_.stepRow();
    if (!row) return;
    Shop::Price each = Shop::getPrice(row->material());
    bool lacksMaterial = missingMaterial() > 0, buys = lacksMaterial && autoBuy->getSelected();
    bool onlyOffers = lacksMaterial && !buys;
    // The price of one piece, unlike the total in updateMaterialShow(), so a change in the missing
    // amount alone isn't a new price.
    std::int64_t price = buys ? each.goldDis.value_or(each.gold.value_or(0)) : 0;
    setPrice(*advanceOneTime, row->material(), price);
    setPrice(*advanceOneKey, run_.isOn() ? 0 : row->material(), run_.isOn() ? 0 : price);
    setHarmless(*advanceOneTime, onlyOffers);
    setHarmless(*advanceOneKey, run_.isOn() || onlyOffers);
}

void StepUpControls::updateAdavanceBtn() {
    struct Captions {
        int once, start, stop;
    };
    constexpr Captions forStar{111212, 111213, 111215}, forBigStep{111214, 86015, 86016};
    const Captions& captions = page_.line().star() == MountDefine::STEP_STAR ? forBigStep : forStar;
    advanceOneTime->setString(lang(captions.once));
    advanceOneKey->setString(lang(run_.isOn() ? captions.stop : captions.start));
    updateTapCost();
    makeWayForArrow();
}

// The guide's text would cover the other button and look like that button's caption.
void StepUpControls::makeWayForArrow() {
    advanceOneTime->setVisible(!GuideInterface::getGuideArrow(advanceOneKey.get()));
}

// When the offer of material closes, the check box for automatic buying flashes.
void StepUpControls::onShowBuyEffect() {
    constexpr float flashTime = 0.3f;
    autoBuy->shader(Shader::SHADER_TYPE_HIGHLIGHT);
    autoBuy->delayCall([this] { autoBuy->shader(); }, flashTime);
}
