/*
 * Rolls up the difference between two values of power with a rising arrow beside it, then fades
 * and removes itself. updateFight() starts the number, and the label's onSettled leads to
 * fadeAway(). Meanwhile update() compares the foreground with the one in which the pop-up opened;
 * when it differs, stepBack() closes the pop-up and hands a gain that hasn't settled back to
 * Power::showFightUpdate().
 */
#include "modules/power/ui/PowerUI.h"

#include "core/ui/Effects.h"
#include "core/ui/ScrollNumLabel.h"
#include "core/ui/SharedEffects.h"
#include "modules/power/Power.h"

static constexpr int flashEffect = 34000, fireOpacity = 150;
static constexpr float titleAboveMiddle = 286, arrowGap = 16, arrowRise = 65, fadeSeconds = 1.5f,
                       fadeSecondsOverTitle = 0.3f;

void PowerUI::build() {
    touchEnabled = false;
    noBoundingBox = true;
    Ref<EffectAnimation> fire = createEffect(*bg, effects::fire, "fire", Loop::yes);
    fire->setOpacity(fireOpacity);
    fire->setPositionDelta(30, -14);
    createAutoreleaseEffect(*bg, flashEffect, "power");
}

static DisplayObject* titleInFront() {
    std::vector<Panel*> screens = uiManager().frontToBack();
    Panel* window = findIf(screens, [](Panel* one) { return uiManager().foregroundBy(*one) == Foreground::window; });
    if (!window) return nullptr;
    // The layouts keep their titles in different places; the first path that exists wins. Without
    // a match the caller uses a fixed height.
    for (const char* place : {"top/titleTxt", "top/uititle", "top/lblTitle", "top/title", "tabList/title", "title"}) {
        if (DisplayObject* title = window->find(place)) return title;
    }
    return nullptr;
}

void PowerUI::onPanelOpen() {
    opensOver_ = uiManager().foreground();
    coverTitle();
}

// Over a window the pop-up covers the title, which is the least important part there.
void PowerUI::coverTitle() {
    if (opensOver_ != Foreground::window) return;
    DisplayObject* title = titleInFront();
    Size size = ui->getContentSize();
    if (!title) return ui->setPositionY(getContentSize().height / 2 + titleAboveMiddle);
    // The title and ui have different parents, so the point goes through world space. Half of ui's
    // size is taken off to bring the two middles together.
    Vec2 middle = ui->getParent()->convertToNodeSpace(title->convertToWorldSpace(title->innerPoint(0.5f, 0.5f)));
    ui->setPosition(middle - Vec2{size.width, size.height} / 2);
}

void PowerUI::update(float seconds) {
    Panel::update(seconds);
    if (uiManager().foreground() != opensOver_) return stepBack();
    coverTitle();  // the window may still move
}

void PowerUI::stepBack() {
    // Without scrollNum no number was begun, so there is no gain to hand back.
    bool wasSeen = !numCon->getChild("scrollNum") || isFading_;
    removeFromParent();
    if (!wasSeen) Power::showFightUpdate(oldValue_);
}

void PowerUI::updateFight(std::int64_t oldValue, std::int64_t newValue) {
    if (newValue <= oldValue) return removeFromParent();
    oldValue_ = oldValue;
    isFading_ = false;
    // openPowerUI() may return a pop-up that is already fading. Unless its actions stop here, the
    // old fade would remove the new number.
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
    // The arrow fades in for 1 second, stands for 1 and rises during the last 0.5, so it takes 2.5
    // seconds in all.
    addCon->runAction(sequence(fadeIn(1), delay(1), together(moveTo(0.5f, start + Vec2{0, arrowRise}), fadeOut(0.5f))));
}

void PowerUI::fadeAway() {
    using namespace engine;
    isFading_ = true;
    // Both cases last 1.5 seconds. Over a window the number stays clear for 1.2 and fades in 0.3,
    // otherwise it fades from the start.
    float seconds = opensOver_ == Foreground::window ? fadeSecondsOverTitle : fadeSeconds;
    ui->runAction(sequence(delay(fadeSeconds - seconds), eased(Ease::sineIn, fadeOut(seconds)),
                           call([this] { removeFromParent(); })));
}
