/*
 * Strengthens the worn piece by single taps or in an automatic run, and shows what the next level
 * gives and costs. Both ways go through doStrength(), which keeps half a second between attempts,
 * checks gold and material, and sends. The result comes back as an event to onResult(), which in a
 * run starts the next attempt. isResting_ and isTryWaiting_ hold the pause, announcedGold_ the
 * price last told. stopAutoStrength() ends a run and also drops an attempt that is still waiting.
 */
#include "modules/equip/ui/EquipStrengthUI.h"

#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/Offline.h"
#include "core/managers/AudioEngineManager.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Messages.h"
#include "core/ui/SharedEffects.h"
#include "modules/equipSuite/EquipSuite.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/EquipDetails.h"
#include "modules/master/Master.h"
#include "modules/shop/Shop.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/SceneEvents.h"

static constexpr int textStrengthen = 130233, textAutoBuy = 130231, textLevel = 70905, textRate = 100206;
static constexpr int textStopAuto = 100207, textStartAuto = 100208;
static constexpr int textBoundGoldFirst = 130750, textGoldFromHere = 50122002, textGoldEachTime = 50122003;
static constexpr float secondsBetweenTries = 0.5f;

void EquipStrengthUI::build() {
    btnStrength->setString(lang(textStrengthen));
    autobuy->label()->setString(lang(textAutoBuy));
    autobuy->onChange = [this](bool isOn) {
        // From 0, a price of any size is told at once. If nothing has to be bought now, the
        // general hint is said instead.
        announcedGold_ = 0;
        updateTapMeaning();
        if (isOn && !warnOfGold(textGoldEachTime)) say(textBoundGoldFirst);
    };
    rowOf<GainCard>(*level).lblType->setString(lang(textLevel));
    rowOf<GainCard>(*power).makePower();
    onTap(*rowOf<PieceStand>(*stand).model, [this] { showPieceTip(); });
    btnSuit->onClick = [] { EquipSuiteInterface::openEquipSuiteUI(EquipSuiteType::strength); };
    btnStrength->onClick = [this] {
        run_.rememberTap();
        // A tap by hand ends the run first, or onResult() would carry it on after this attempt.
        stopAutoStrength();
        // the guide's arrow stays away until the server answers
        GuideInterface::removeGuideArrow(btnStrength.get());
        doStrength();
    };
    btnAutoStrength->onClick = [this] { run_.isOn() ? stopAutoStrength() : startAutoStrength(); };
    showAuto();
}

void EquipStrengthUI::onShow(int position) {
    announcedGold_ = 0;
    // A position of 0 leaves the choice to the page, which then begins with the first piece that
    // can be strengthened.
    beginWith(position ? position : EquipInfo::getFirstCanStrengthIndex());
    // After the first attempt, the cheapest piece isn't the quest's any more.
    GuidePosition step = guideInfo().getCurGuideStep();
    bool hasBegun = step.guideId == GUIDE_ID::FORGE_GUIDE && step.stepIdx > 1;
    // The parameter hides the method of the same name, hence this->. The value is the piece now
    // selected, so it can't be set before beginWith().
    guidedPosition_ = position || !hasBegun ? this->position() : 0;
    for (Control* part : {mid.get(), attr.get(), bottom.get()}) fadePartIn(*part);
    listen<Event::EquipStrengthOKEvent>([this](const auto&) { onResult(true); });
    listen<Event::EquipStrengthFailEvent>([this](const auto&) { onResult(false); });
    listen<Event::EquipStrengthStopAutoEvent, Event::MapChangeEnd, Event::BackLogin>(
        &EquipStrengthUI::stopAutoStrength);
    run_.listen(scope(), [this] { stopAutoStrength(); });
    listen<Event::UIGuideMsg, Event::ConnectionIsBack>(&EquipStrengthUI::pointForGuide);
    // A call made during beginWith() would have used the old guidedPosition_, so the arrow is
    // settled again here.
    pointForGuide();
}

// The guide lets the player strengthen one piece three times: the one that his quest asks for.
void EquipStrengthUI::pointForGuide() {
    if (position() != guidedPosition_) return GuideInterface::removeGuideArrow(btnStrength.get());
    for (int step : {2, 3, 4}) guide::showStep(GUIDE_ID::FORGE_GUIDE, step, *btnStrength);
}

// ---- the piece

void EquipStrengthUI::forgetPreviousPiece() {
    // A run belongs to one piece and must not go on spending on the next. The announced price is
    // forgotten for the same reason.
    stopAutoStrength();
    announcedGold_ = 0;
    main->setVisible(false);
    power->setVisible(false);
    pointForGuide();
}

void EquipStrengthUI::showPiece() {
    const BagUnit* worn = piece();
    // False without a piece as well as at the highest strength. maxTip tells the two apart by
    // asking for worn too.
    bool hasNext = worn && worn->strength < EquipDefine::MAX_ROLE_EQUIP_STRENGTH;
    rowOf<PieceStand>(*stand).show(worn ? worn->itemTId : 0);
    showStars(worn ? worn->strength : 0);
    attr->setVisible(worn);
    info->setVisible(hasNext);
    lblRate->setVisible(hasNext);
    maxTip->setVisible(worn && !hasNext);
    if (worn) showValues(*worn, hasNext);
    if (hasNext) showCost(*worn);
}

// With each level another of the five stars gets the next colour.
void EquipStrengthUI::showStars(int strength) {
    constexpr int starCount = 5;
    constexpr const char* STAR_COLOR_IMG[] = {"qk.img.starblue", "qk.img.starpurple", "qk.img.staryellow"};
    for (int number = 1; number <= starCount; ++number) {
        // Strength 7 is one full round of five plus 2: stars 1 and 2 have tier 2, the others tier
        // 1. Tier 0 hides a star.
        int tier = strength / starCount + (number <= strength % starCount ? 1 : 0);
        auto& star = *stars->getChild<Image>("star" + std::to_string(number));
        star.setVisible(tier > 0);
        // Tiers begin at 1 and images at 0. Past strength 15 the last colour stays: at 17, star 1
        // has tier 4 and still takes the third image.
        if (tier > 0) star.setSpriteFrameByName(STAR_COLOR_IMG[std::min<int>(tier, std::size(STAR_COLOR_IMG)) - 1]);
    }
}

static std::optional<std::int64_t> strengthenedValueOf(const EquipDetail* detail) {
    if (!detail || detail->baseAttr.empty()) return {};
    // Base and strengthening of the first attribute together, so 100 and 20 give 120. A piece that
    // has no strengthening yet adds 0.
    return detail->baseAttr[0].value + (detail->strengthAttr.empty() ? 0 : detail->strengthAttr[0].value);
}

void EquipStrengthUI::showValues(const BagUnit& worn, bool hasNext) {
    BagUnit stronger = worn;
    // The next level is worked out on a copy, so the worn piece isn't touched. At the highest
    // strength both sides are equal.
    if (hasNext) ++stronger.strength;
    const EquipDetail* now = detailOf(worn);
    const EquipDetail* next = detailOf(stronger);
    for (Control* card : {level.get(), main.get(), power.get()}) rowOf<GainCard>(*card).setHasNext(hasNext);
    rowOf<GainCard>(*level).show(worn.strength, stronger.strength);
    rowOf<GainCard>(*main).show(strengthenedValueOf(now), strengthenedValueOf(next));
    rowOf<GainCard>(*power).show(powerOf(now), powerOf(next));
    if (now) rowOf<GainCard>(*main).lblType->setString(EquipDefine::attrName(EquipInfo::getAttrByDetail(*now).key));
}

void EquipStrengthUI::showCost(const BagUnit& worn) {
    EquipInterface::StrengthConsume cost = EquipInterface::getRoleEquipStrengthConsume(worn.strength);
    lblRate->setString(lang(textRate, cost.rate));
    material->setIcon(cost.consumeItemTId);
    showMaterialCount(*lblMaterialCnt, cost.materialCnt, cost.consumeCnt);
    // The material may have run out or come in since the last drawing, and that changes what a tap
    // does.
    updateTapMeaning();
}

// Without material, taps only offer to buy it.
void EquipStrengthUI::updateTapMeaning() {
    bool onlyOffers = piece() && !autobuy->getSelected() &&
                      !EquipInterface::getRoleEquipStrengthConsume(piece()->strength).sufficient;
    setHarmless(*btnStrength, onlyOffers);
    // During a run, a tap on this button just stops it.
    setHarmless(*btnAutoStrength, onlyOffers || run_.isOn());
}

// ---- attempts

void EquipStrengthUI::doStrength() {
    // During the pause an attempt is noted, not made, and onRested() makes it up. Several taps
    // within the half second lead to one attempt.
    isTryWaiting_ = isResting_;
    if (isResting_) return;
    if (!piece()) return stopAutoStrength();
    // The pause begins before the checks, so an attempt that ends in a warning or an offer holds
    // back the next one too.
    isResting_ = true;
    delayCall([this] { onRested(); }, secondsBetweenTries);

    EquipInterface::StrengthConsume cost = EquipInterface::getRoleEquipStrengthConsume(piece()->strength);
    // If the player can't pay, the attempt is sent anyway: the server's refusal offers to recharge.
    bool canPay = goldToBuy() <= master().attributes().gold;
    // If the price is news, it is told and nothing is sent. The next tap goes through, because
    // announcedGold_ then covers the price.
    if (canPay && warnOfGold(run_.isOn() ? textGoldFromHere : textGoldEachTime)) {
        stopAutoStrength();
    } else if (cost.sufficient || autobuy->getSelected()) {
        // The answer is always an SC_ITEM_ERROR, which counts as a refusal, even after a success. Its event follows.
        auto onAnswer = [page = WeakRef(this), pos = position()] {
            // onResult() compares this place with the selected one. It was copied when the attempt
            // was made, as the selection may have changed since, and the weak reference covers a
            // page that is gone by the time of the answer.
            if (page) page->triedPosition_ = pos;
        };
        // The lambda refers to onAnswer, a local variable, so run_.send() must call it before
        // returning.
        run_.send([&] {
            network().sendMsg(CS_PLAYER_EQUIP_STRENGTH{piece()->itemId, autobuy->getSelected()}, {}, onAnswer);
        });
    } else {
        stopAutoStrength();
        pointForGuide();
        // Offers just what is missing: with 8 needed and 5 in the bag, 3.
        Shop::quickBuy(cost.consumeItemTId, int(cost.consumeCnt - cost.materialCnt));
    }
}

// The price in gold of the missing material, if it is bought automatically.
std::int64_t EquipStrengthUI::goldToBuy() {
    if (!piece() || !autobuy->getSelected()) return 0;
    EquipInterface::StrengthConsume cost = EquipInterface::getRoleEquipStrengthConsume(piece()->strength);
    return cost.sufficient ? 0 : Shop::goldForMissing(cost.consumeItemTId, cost.consumeCnt - cost.materialCnt);
}

// Warns before the first attempt that costs gold, and again when the cost is over a quarter higher than announced.
bool EquipStrengthUI::warnOfGold(int text) {
    std::int64_t gold = goldToBuy();
    // Compares with 1.25 times the announced price in whole numbers: after 100, a price of 125
    // passes and 126 is told. A price of 0 isn't told. Small rises are measured from the last
    // announcement, so together they do lead to a new one.
    if (4 * gold <= 5 * announcedGold_) return false;
    announcedGold_ = gold;
    say(text, gold);
    return true;
}

void EquipStrengthUI::onRested() {
    // Must be cleared first, or doStrength() would just note the attempt again and no timer would
    // be left to make it.
    isResting_ = false;
    if (isTryWaiting_) doStrength();
}

void EquipStrengthUI::onResult(bool isSuccess) {
    constexpr int textRunOver = 50122001;
    audioEngineManager().playEffect(isSuccess ? Sound::EQUIP_STRENGTH_SCUESS : Sound::EQUIP_STRENGTH_FAIL);
    if (triedPosition_ != position()) return;  // the player has selected another piece meanwhile
    Control& model = *rowOf<PieceStand>(*stand).model;
    createAutoreleaseEffect(model, isSuccess ? effects::success : effects::failure, isSuccess ? "success" : "fail");
    artWordScaleInEffect(model, isSuccess ? "strengthOK" : "strengthFail");
    pointForGuide();
    if (!run_.isOn()) return;
    GuideInterface::takeGuideStep(*btnStrength);
    // This result is counted first, so the limit includes it. If the pause is still on,
    // doStrength() leaves the attempt to onRested().
    if (++autoStrengthCnt_ < EquipDefine::EQUIP_STRENGTH_MAX_CNT) return doStrength();
    stopAutoStrength();
    say(textRunOver, EquipDefine::EQUIP_STRENGTH_MAX_CNT);
}

void EquipStrengthUI::startAutoStrength() {
    if (sayIfOffline()) return;
    // The run must be on before the next two calls: showAuto() draws from it, and doStrength()
    // picks its warning by it.
    run_.start();
    showAuto();
    doStrength();
}

void EquipStrengthUI::stopAutoStrength() {
    // Otherwise onRested() would still send an attempt noted during the pause, after the player
    // has stopped the run.
    isTryWaiting_ = false;
    run_.stop();
    showAuto();
}

void EquipStrengthUI::showAuto() {
    // Start and stop both come through here, so each run counts from 0.
    autoStrengthCnt_ = 0;
    idle->setVisible(!run_.isOn());
    running->setVisible(run_.isOn());
    btnAutoStrength->setString(lang(run_.isOn() ? textStopAuto : textStartAuto));
    updateTapMeaning();
}
