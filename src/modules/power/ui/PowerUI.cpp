#include "modules/power/ui/PowerUI.h"

#include "core/ui/Effects.h"
#include "core/ui/ScrollNumLabel.h"
#include "core/ui/SharedEffects.h"
#include "modules/power/Power.h"

static constexpr int flashEffect = 34000, fireOpacity = 150;
static constexpr float titleAboveMiddle = 286, titleLeftOfMiddle = 10, arrowGap = 16, arrowRise = 65,
                       fadeSeconds = 1.5f, fadeSecondsOverTitle = 0.3f;

void PowerUI::build() {
    touchEnabled = false;
    noBoundingBox = true;
    Ref<EffectAnimation> fire = createEffect(*bg, effects::fire, "fire", Loop::yes);
    fire->setOpacity(fireOpacity);
    fire->setPositionDelta(30, -14);
    createAutoreleaseEffect(*bg, flashEffect, "power");
}

void PowerUI::onPanelOpen() {
    // Over a window the pop-up covers the title, which is the least important part there.
    opensOver_ = uiManager().foreground();
    if (opensOver_ != Foreground::window) return;
    ui->setPositionY(getContentSize().height / 2 + titleAboveMiddle);
    Panel* window = uiManager().getOpenedUI(uiManager().getTopUIName());
    Control* top = window ? window->getChild<Control>("top") : nullptr;  // frames with tabs aren't in the middle
    if (!top) return;
    float middle = ui->getParent()->convertToNodeSpace(top->convertToWorldSpace(top->centerInner())).x;
    ui->setPositionX(middle - titleLeftOfMiddle - ui->getContentSize().width / 2);
}

void PowerUI::update(float seconds) {
    Panel::update(seconds);
    if (uiManager().foreground() != opensOver_) stepBack();
}

void PowerUI::stepBack() {
    bool wasSeen = !numCon->getChild("scrollNum") || isFading_;
    removeFromParent();
    if (!wasSeen) Power::showFightUpdate(oldValue_);
}

void PowerUI::updateFight(std::int64_t oldValue, std::int64_t newValue) {
    if (newValue <= oldValue) return removeFromParent();
    oldValue_ = oldValue;
    isFading_ = false;
    ui->stopAllActions();
    ui->setOpacity(255);
    numCon->removeAllChildren();
    Ref<ScrollNumLabel> digits = createScrollNumLabel("money", *numCon, {});
    digits->onSettled = [this] { fadeAway(); };
    digits->setString(newValue - oldValue);
    showRisingArrow(numCon->getPositionX() + digits->getNumConContentSize() + arrowGap);
}

void PowerUI::showRisingArrow(float x) {
    using namespace engine;
    Vec2 start{x, addCon->home().y};
    addCon->stopAllActions();
    addCon->setPosition(start);
    addCon->setOpacity(0);
    addCon->runAction(sequence(fadeIn(1), delay(1), together(moveTo(0.5f, start + Vec2{0, arrowRise}), fadeOut(0.5f))));
}

void PowerUI::fadeAway() {
    using namespace engine;
    isFading_ = true;
    float seconds = opensOver_ == Foreground::window ? fadeSecondsOverTitle : fadeSeconds;
    ui->runAction(sequence(delay(fadeSeconds - seconds), eased(Ease::sineIn, fadeOut(seconds)),
                           call([this] { removeFromParent(); })));
}
