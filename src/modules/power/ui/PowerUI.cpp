#include "modules/power/ui/PowerUI.h"

#include "core/ui/Effects.h"
#include "core/ui/ScrollNumLabel.h"
#include "modules/mount/MountLogic.h"
#include "modules/task/Task.h"

static constexpr int fireEffect = 34013, flashEffect = 34000, fireOpacity = 150;
static constexpr float belowLineWindowsMiddle = 180, besideTalk = 260, arrowGap = 16, arrowRise = 65,
                       fadeSeconds = 1.5f;

void PowerUI::build() {
    touchEnabled = false;
    noBoundingBox = true;
    Ref<EffectAnimation> fire = createEffect(*bg, fireEffect, "fire", true);
    fire->setOpacity(fireOpacity);
    fire->setPositionDelta(30, -14);
    createAutoreleaseEffect(*bg, flashEffect, "power");
}

void PowerUI::onPanelOpen() {
    homeX_ = ui->getPositionX();
    if (!uiManager().isUIOpened(Screen::MountUI)) return;
    ui->setPositionY(getContentSize().height / 2 - belowLineWindowsMiddle);
}

// A talk often begins while it shows: it stands to the right of the talk's strip then.
void PowerUI::update(float seconds) {
    Panel::update(seconds);
    ui->setPositionX(homeX_ + (uiManager().isUIOpened(Screen::TaskSubmitUI) ? besideTalk : 0));
}

void PowerUI::updateFight(std::int64_t oldValue, std::int64_t newValue) {
    if (newValue <= oldValue) return removeFromParent();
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
    Vec2 start{x, addCon->getSkin()->y};
    addCon->stopAllActions();
    addCon->setPosition(start);
    addCon->setOpacity(0);
    addCon->runAction(sequence(fadeIn(1), delay(1), together(moveTo(0.5f, start + Vec2{0, arrowRise}), fadeOut(0.5f))));
}

void PowerUI::fadeAway() {
    using namespace engine;
    ui->runAction(sequence(eased(Ease::sineIn, fadeOut(fadeSeconds)), call([this] { removeFromParent(); })));
}
