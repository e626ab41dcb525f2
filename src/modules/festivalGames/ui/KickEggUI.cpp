/*
 * Lays out the eggs, shows their state and prices from festivalGames().eggs, and plays the hit
 * that opens them. Data comes in two steps: refreshView() requests the panel data, and its event
 * calls refreshEggPanel(), which copies each state into eggs_ and starts the pointing hammer.
 * After a tap, the answer leads through playEggRewardAni(), playAni(), knock() and burst(), and
 * the last egg ends the animation with stopRollRewardAni(). During the hit, burst() changes the
 * copies in eggs_ ahead of the next panel data, which rewardClosed() requests. The effects and
 * timed steps of a hit belong to effectLayer_, so stopRoll() can end them in one place.
 */
#include "modules/festivalGames/ui/KickEggUI.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Helpers.h"
#include "core/ui/Purse.h"
#include "core/utils/SharedTexts.h"
#include "modules/festivalActivity/FestivalTabs.h"

static constexpr int EFFECT_EGG_SELECTED = 71030, EFFECT_NORMAL_LIGHT = 71032, EFFECT_HAMMER_NORMAL = 71033,
                     EFFECT_HAMMER_KICK = 71034, EFFECT_EGG_KNOCK = 71035, EFFECT_EGG_BREAK = 71036,
                     EFFECT_EGG_BROKEN = 71037, EFFECT_BEST_LIGHT = 71038;
// limits for the hammer, so that it doesn't cover the frame or the buttons above
static constexpr float hammerToFrame = 112, hammerToTop = 262;
// Most of these are added to the middle of an egg. OFFSET_HAMMER_NORMAL is added to a point to the
// right of the middle and above it, see hammerSelectEgg().
static constexpr Vec2 OFFSET_HAMMER_NORMAL{-10, 70}, OFFSET_HAMMER_KICK{75, 120}, OFFSET_EGG_BREAK{30, 70},
    OFFSET_EGG_KNOCK{20, 80}, OFFSET_BEST_LIGHT{0, 62}, offsetOfChosen{-5, 35};
static constexpr int effectsInFront = 100;
// secondsPerEgg is both the time that the pointing hammer stays at an egg and the time between two
// hits when several eggs are opened.
static constexpr float secondsPerEgg = 1, lightSeconds = 0.7f;

namespace EggText {
constexpr int title = 105000, records = 105001, preview = 105002, reset = 105003, openAll = 105004, free = 105005,
              opened = 105007, rules = 105008, wantsNew = 105009, price = 105013, noneWhole = 50127004;
}

static EggsState& eggsRecord() { return festivalGames().eggs; }

// The state must be set before this is called: isBest selects which of the two looks is visible,
// and look() then changes the shell of that one.
void KickEggUI::Egg::show(bool isBroken) const {
    normal->all->setVisible(!state.isBest);
    special->all->setVisible(state.isBest);
    look().eggfull->setVisible(!isBroken);
    look().eggbreak->setVisible(isBroken);
    halo->setVisible(state.isBest && !isBroken);
}

void KickEggUI::build() {
    // empty until the server has sent the numbers
    for (Label* label : {freeText.get(), broken.get()}) label->setString("");
    // The children's names count from 1 and the indices from 0, so index 0 belongs to "item1" and
    // "halo1".
    for (int i = 0; i < eggsInAll; ++i) {
        Egg egg{&*eggGroup->getChild<Control>("item" + std::to_string(i + 1))};
        egg.normal = &rowOf<Look>(*egg.node->getChild("normal"));
        egg.special = &rowOf<Look>(*egg.node->getChild("special"));
        constexpr float breathSeconds = 0.9f;
        constexpr int faint = 110, bright = 255;
        egg.halo = halos->getChild("halo" + std::to_string(i + 1));
        egg.halo->runAction(engine::repeatForever(
            engine::sequence(engine::fadeTo(breathSeconds, faint), engine::fadeTo(breathSeconds, bright))));
        egg.node->touchChildren = false;
        onTap(*egg.node, [this, i] { openOne(i); });
        eggs_.push_back(std::move(egg));
    }
    boxes_.build(*chestGroup, game_);

    // The layer lies in front of the eggs and takes no touches, so that the eggs below can still
    // be tapped. It is as large as the page, which hammerSelectEgg() needs for its limits.
    effectLayer_ = create<Control>(nullptr);
    effectLayer_->setName("EffectLayer");
    effectLayer_->setContentSize(getContentSize());
    effectLayer_->touchEnabled = false;
    addChild(effectLayer_, effectsInFront);
    // The order within the layer: the mark of the chosen egg at -1, the lights at 0, the pointing
    // hammer and the broken shell at 1, the swinging hammer at 2, the knock and the crack at 3.
    chosen_ = addEffect("eggSelectEffect", EFFECT_EGG_SELECTED, {}, -1);
    hammer_ = addEffect("hammerEffect", EFFECT_HAMMER_NORMAL, {}, 1);
    hammer_->playAnimation(Loop::yes);
    // Hides the hammer and the mark until refreshEggPanel() knows which eggs are whole.
    stopNormalAni();
    // openAll() shows this layer before the answer has arrived. A tap in that time is caught but
    // ends nothing, because no animation is running yet.
    clickLayer_ = addTouchLayer(*this, [this] {
        if (isRolling()) stopRollRewardAni();
    });

    showCaption(*award, "award", EggText::preview);
    showCaption(*records, "record", EggText::records);
    showCaption(*btnReset, "lbl", EggText::reset);
    showCaption(*open, "lbl", EggText::openAll);
    open->onClick = [this] { openAll(); };
    btnReset->onClick = [this] { reset(); };
    award->onClick = [] { uiManager().openUI(Screen::FestivalPreviewUI, {eggsRecord().rewardList}); };
    records->onClick = [] {
        uiManager().openUI(Screen::FestivalRecordUI, {.isAsked = true});
        network().sendMsg(CS_KICKEGG_RECORD{});
    };
    help->onClick = [this] {
        showHelp(lang(GameText::help), lang(EggText::rules, eggsRecord().initFreeTime), help.get());
    };
    for (int effect : {EFFECT_HAMMER_KICK, EFFECT_EGG_KNOCK, EFFECT_EGG_BREAK, EFFECT_EGG_BROKEN, EFFECT_NORMAL_LIGHT,
                       EFFECT_BEST_LIGHT}) {
        EffectManager::loadEffectRes(effect);  // loaded now, so that no hit has to wait for its effects
    }
}

void KickEggUI::addEvents() {
    listen<Event::KickEggData>(&KickEggUI::refreshView);
    listen<Event::KickEggPanelData>(&KickEggUI::refreshEggPanel);
    listen<Event::PurseRefresh>(&KickEggUI::refreshGoldText);
    // The event's content isn't used. The new eggs arrive with the panel data that is requested
    // here.
    listen<Event::KickEggReset>([this](const Event::KickEggReset&) {
        setTapTarget(*btnReset, ++timesLaid_);
        network().sendMsg(CS_KICKEGG_PANEL_DATA{});
    });
}

// ---- the page's data

void KickEggUI::refreshView() {
    // A game that isn't running keeps what the page showed before, and nothing is requested.
    if (!record().isRunning()) return;
    const EggsState& info = eggsRecord();
    boxes_.refresh();
    resetCost->setString(info.resetGold);
    for (Image* icon : {freeIcon.get(), resetIcon.get(), openIcon.get()}) icon->setSpriteFrameByName(info.moneyIcon());
    network().sendMsg(CS_KICKEGG_PANEL_DATA{});
}

void KickEggUI::refreshEggPanel() {
    constexpr float barSeconds = 1;
    // burst() breaks the eggs one after another. New data would show them all broken before the
    // hammer has reached them.
    if (isRolling()) return;  // the data is requested again after the prizes were shown
    const EggsState& info = eggsRecord();
    for (std::size_t i = 0; i < eggs_.size(); ++i) {
        Egg& egg = eggs_[i];
        // An egg without a state from the server is hidden, so with an empty list none is visible.
        egg.node->setVisible(i < info.rewardState.size());
        if (!egg.node->isVisible()) continue;
        egg.state = info.rewardState[i];
        egg.show(egg.state.isOpened);
    }
    openCost->setString(info.getAllOpenNeedGold());
    if (info.wholeEggCount() == 0) disable(*open, [] { refuse(EggText::noneWhole); });
    else enable(*open);
    refreshHitPrice();
    broken->setString(lang(EggText::opened, info.lotteryTime));
    boxes_.refresh();
    progress->progressTo(barSeconds, boxPercent(info, BoxBar::fromFirstBox));
    refreshGoldText();
    // Comes after the states were copied, because the hammer looks in eggs_ for the next whole
    // egg.
    playNormalAni();
    refreshRedDots();
}

void KickEggUI::refreshHitPrice() {
    const EggsState& info = eggsRecord();
    bool isFree = info.freeTime > 0;
    freeText->setString(isFree ? lang(EggText::free, info.freeTime) : lang(EggText::price, info.oneGold));
    freeIcon->setVisible(!isFree);  // the price's coin
    // The coin stands 10 to the right of the text, so its place can only be computed after the new
    // text has been set.
    freeIcon->setPositionX(freeText->getPositionX() + freeText->getContentSize().width + 10);
}

void KickEggUI::refreshGoldText() {
    const EggsState& info = eggsRecord();
    showPrice(*resetCost, info.resetGold, info.canPay(info.resetGold));
    showPrice(*openCost, info.getAllOpenNeedGold(), info.canPay(info.getAllOpenNeedGold()));
}

// ---- what a tap does

void KickEggUI::openOne(int index) {
    const Egg& egg = eggs_[std::size_t(index)];
    // Before the first panel data, the egg's own state still has its default value, so the empty
    // list is checked too. mayDrawOrSay() comes last, so that a tap on an opened egg gives no
    // message.
    if (egg.state.isOpened || eggsRecord().rewardState.empty() || !mayDrawOrSay()) return;
    // The answer's animation reads this to find the egg to hit. The server gets the award's id,
    // not the index.
    clickIndex_ = index;
    ask(CS_KICKEGG_OPENONE{egg.state.awardId});
}

void KickEggUI::openAll() {
    if (!mayDrawOrSay()) return;
    if (!record().canPay(eggsRecord().getAllOpenNeedGold())) return refuse(texts::noGold);
    // -1 keeps playEggRewardAni() from using an egg tapped earlier, even if only one prize comes
    // back.
    clickIndex_ = -1;
    // Blocks taps on the page while the answer is awaited. It is shown after the checks, since a
    // return there would leave it in place; refused() and stopRoll() hide it again.
    clickLayer_->setVisible(true);
    ask(CS_KICKEGG_OPENALL{});
}

void KickEggUI::reset() {
    if (!mayDrawOrSay()) return;
    if (!record().canPay(eggsRecord().resetGold)) return refuse(texts::noGold);
    auto layNewEggs = [] { network().sendMsg(CS_KICKEGG_RESET{}); };
    // With no whole egg left, nothing can be lost, so the player isn't asked.
    if (eggsRecord().wholeEggCount() == 0) return layNewEggs();
    // If the best egg would be lost, the dialog has no box "don't ask again", and always opens.
    showTips(scope(), {.text = lang(EggText::wantsNew),
                       .validWhileSame = [] { return std::pair(eggsRecord().resetGold, eggsRecord().wholeEggCount()); },
                       .title = lang(EggText::title),
                       .key = eggsRecord().isBestWhole() ? "" : "resetEggs",
                       .price = eggsRecord().resetGold,
                       .confirm = layNewEggs});
}

void KickEggUI::refused() { clickLayer_->setVisible(false); }

// refreshEggPanel() ignored the data that came during the animation, so it is requested again. The
// price of a hit is updated at once from the record.
void KickEggUI::rewardClosed() {
    refreshHitPrice();
    network().sendMsg(CS_KICKEGG_PANEL_DATA{});
}

void KickEggUI::onHide() {
    GamePage::onHide();
    stopNormalAni();
}

// ---- the pointing hammer

Vec2 KickEggUI::middleOf(int index) const {
    // The eggs and the effects have different parents, so the middle of the visible look is
    // converted to world coordinates and from there to those of the layer.
    const Look& look = eggs_[std::size_t(index)].look();
    Size size = look.all->getContentSize();
    return effectLayer_->convertToNodeSpace(look.all->convertToWorldSpace({size.width / 2, size.height / 2}));
}

void KickEggUI::playNormalAni() {
    using namespace engine;
    // Ends an earlier cycle first. Otherwise two would run after a second refresh, and the hammer
    // would move twice as often.
    stopNormalAni();
    if (isDrawing() || eggsRecord().wholeEggCount() == 0) return;
    hammer_->setVisible(true);
    chosen_->setVisible(true);
    chosen_->playAnimation(Loop::yes);
    // pointAtNextEgg() moves on before it looks, so the pointing starts at index 1 if that egg is
    // whole, and reaches index 0 last.
    cursor_ = 0;
    // The cycle begins with its delay. Without this call the hammer would stay at its old place
    // for the first second.
    pointAtNextEgg();
    cycle_ = repeatForever(sequence(delay(secondsPerEgg), call([this] { pointAtNextEgg(); })));
    runAction(cycle_);
}

void KickEggUI::stopNormalAni() {
    if (cycle_) stopAction(cycle_);
    cycle_ = nullptr;
    hammer_->setVisible(false);
    chosen_->setVisible(false);
}

void KickEggUI::pointAtNextEgg() {
    // Goes round at most once and ends at the egg where it began, so a single whole egg keeps the
    // hammer. With 0 and 2 opened and the cursor at 1, it passes 2 and stops at 3.
    for (std::size_t moves = 0; moves < eggs_.size(); ++moves) {
        cursor_ = (cursor_ + 1) % int(eggs_.size());
        if (!eggs_[std::size_t(cursor_)].state.isOpened) break;
    }
    hammerSelectEgg(cursor_);
}

void KickEggUI::hammerSelectEgg(int index) {
    Size size = eggs_[std::size_t(index)].look().all->getContentSize();
    Vec2 beside = middleOf(index) + Vec2{size.width / 2, size.height / 4} + OFFSET_HAMMER_NORMAL;
    // In a layer 1000 wide, the hammer's x is at most 1000 - 112 = 888. Only the hammer is
    // limited; the mark stays on its egg.
    beside.x = std::min(beside.x, effectLayer_->getContentSize().width - hammerToFrame);
    beside.y = std::min(beside.y, effectLayer_->getContentSize().height - hammerToTop);
    hammer_->setPosition(beside);
    chosen_->setPosition(middleOf(index) + offsetOfChosen);
}

// ---- the hit

Ref<EffectAnimation> KickEggUI::addEffect(const std::string& name, int effectId, Vec2 at, int z) {
    Ref<EffectAnimation> effect = EffectManager::createEffectById(name, effectId);
    // Being a child of the layer is what lets stopRoll() find the effect and remove it.
    effectLayer_->addChild(effect, z);
    effect->setPosition(at);
    return effect;
}

void KickEggUI::playEggRewardAni(const FestivalReward& reward) {
    stopNormalAni();
    clickLayer_->setVisible(true);
    std::vector<int> whole;
    for (std::size_t i = 0; i < eggs_.size(); ++i) {
        if (!eggs_[i].state.isOpened) whole.push_back(int(i));
    }
    // A single prize belongs to the tapped egg. After openAll() the index is -1, and the whole
    // eggs are hit in their order, even if only one is left.
    if (reward.list.size() == 1 && clickIndex_ >= 0) whole = {clickIndex_};
    std::size_t count = std::min(reward.list.size(), whole.size());
    // With nothing to hit, no last egg would end the animation, so it is ended here.
    if (count == 0) return stopRollRewardAni();
    // Three prizes and three whole eggs give hits after 0, 1 and 2 seconds, and only the third has
    // isLast.
    for (std::size_t i = 0; i < count; ++i) {
        bool isLast = i + 1 == count;
        effectLayer_->delayCall([this, index = whole[i], isLast] { playAni(index, isLast); }, secondsPerEgg * float(i));
    }
}

void KickEggUI::playAni(int index, bool isLast) {
    constexpr float shareUntilItLands = 1 / 2.5f;
    Ref<EffectAnimation> hit =
        addEffect("kick" + std::to_string(index), EFFECT_HAMMER_KICK, middleOf(index) + OFFSET_HAMMER_KICK, 2);
    // The callback holds the effect weakly: it doesn't keep it alive, and does nothing if the
    // effect is already gone.
    hit->playAnimation(Loop::no, [hit = WeakRef<EffectAnimation>(hit.get())] {
        if (hit) hit->removeFromParent();
    });
    audioEngineManager().playEffect("egg_swing");
    // The hammer lands after 1 / 2.5 = 0.4 of its animation, so the knock starts while the hammer
    // is still visible. A swing of one second would land after 0.4 seconds.
    effectLayer_->delayCall([this, index, isLast] { knock(index, isLast); },
                            float(EffectManager::getEffectDuration(EFFECT_HAMMER_KICK)) * shareUntilItLands);
}

void KickEggUI::knock(int index, bool isLast) {
    audioEngineManager().playEffect("egg_knock");
    Ref<EffectAnimation> hit =
        addEffect("kickEffect" + std::to_string(index), EFFECT_EGG_KNOCK, middleOf(index) + OFFSET_EGG_KNOCK, 3);
    // Each stage starts when the one before has ended: the knock, then the crack, then burst().
    // isLast is passed along to the end.
    hit->playAnimation(Loop::no, [this, index, isLast, hit = WeakRef<EffectAnimation>(hit.get())] {
        if (hit) hit->removeFromParent();
        Ref<EffectAnimation> crack =
            addEffect("eggBreak" + std::to_string(index), EFFECT_EGG_BREAK, middleOf(index) + OFFSET_EGG_BREAK, 3);
        crack->playAnimation(Loop::no, [this, index, isLast, crack = WeakRef<EffectAnimation>(crack.get())] {
            if (crack) crack->removeFromParent();
            burst(index, isLast);
        });
    });
}

void KickEggUI::burst(int index, bool isLast) {
    Egg& egg = eggs_[std::size_t(index)];
    // Changes only the page's copy, so that the egg counts as opened before new panel data
    // arrives.
    egg.state.isOpened = 1;
    egg.show(true);
    audioEngineManager().playEffect(egg.state.isBest ? "egg_best" : "egg_open");
    Ref<EffectAnimation> shell =
        addEffect("eggLight" + std::to_string(index), EFFECT_EGG_BROKEN, middleOf(index) + OFFSET_EGG_KNOCK, 1);
    shell->playAnimation(Loop::no, [shell = WeakRef<EffectAnimation>(shell.get())] {
        if (shell) shell->removeFromParent();
    });
    int light = egg.state.isBest ? EFFECT_BEST_LIGHT : EFFECT_NORMAL_LIGHT;
    // The light repeats and doesn't remove itself, unlike the shell. stopRoll() clears it away.
    addEffect("openLight" + std::to_string(index), light, middleOf(index) + OFFSET_BEST_LIGHT)
        ->playAnimation(Loop::yes);
    if (isLast) effectLayer_->delayCall([this] { stopRollRewardAni(); }, lightSeconds);
}

// May come in the middle of a hit. Stopping the layer's actions cancels the eggs still waiting for
// the hammer; these look whole until the next panel data. The hammer and the mark stay, because
// build() creates them once and playNormalAni() uses them again.
void KickEggUI::stopRoll() {
    effectLayer_->stopAllActions();
    effectLayer_->eachChild([&](DisplayObject& node) {
        if (&node != hammer_.get() && &node != chosen_.get()) node.removeFromParent();
    });
    clickLayer_->setVisible(false);
}
