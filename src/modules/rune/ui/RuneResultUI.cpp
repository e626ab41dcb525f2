/*
 * Plays the inlay of one rune. onShow shows it enlarged after a moment and schedules fly, which
 * shrinks it on its way to home_ and then closes the screen. A tap reaches the same fly through
 * maskLayerCb, and isFlying_ lets only the first of the two start it. onHide reports the slot
 * first, then ends the pause of the power display.
 */
#include "modules/rune/ui/RuneResultUI.h"

#include "core/ui/Effects.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/power/Power.h"
#include "modules/rune/RuneDefine.h"
#include "modules/rune/ui/RuneLooks.h"

static constexpr int inlayEffect = 71040;
static constexpr double hiddenSeconds = 0.3, secondsUntilFlight = 1.6;
static constexpr float flightSeconds = 0.2f, largeRune = 1.6f;

void RuneResultUI::onShow(const RuneSlot& slot, Vec2 home) {
    if (!RuneDefine::isSlot(slot.pos)) return closeUI();
    pos_ = slot.pos;
    home_ = home;
    isFlying_ = false;
    showRune(*icon, slot.id, slot.att);
    icon->setTouchable(false);
    name->setSpriteFrameByName("qk.type.runename0" + std::to_string(RuneDefine::lineOfSlot(slot.pos) + 1));
    rune->setVisible(false);
    rune->setScale(largeRune);
    createAutoreleaseEffect(*top, inlayEffect, "effectnode");
    audioEngineManager().playEffect(Sound::EQUIP_INLAY);
    after(hiddenSeconds, [this] { rune->setVisible(true); });
    after(secondsUntilFlight, [this] { fly(); });
}

bool RuneResultUI::maskLayerCb() {
    fly();
    return false;
}

void RuneResultUI::fly() {
    using namespace engine;
    if (isFlying_) return;
    isFlying_ = true;
    top->removeChildByName("effectnode");
    circle->setVisible(false);
    name->setVisible(false);
    // A tap in the first 0.3 seconds comes before the timer has shown the rune.
    rune->setVisible(true);
    rune->runAction(scaleTo(flightSeconds, 1));
    // home_ is in world coordinates, but the rune moves within top.
    rune->runAction(sequence(eased(Ease::sineOut, moveTo(flightSeconds, top->convertToNodeSpace(home_))),
                             call([this] { closeUI(); })));
}

// However the screen closes, the slot is updated and the gain of power is shown.
void RuneResultUI::onHide() {
    if (RuneDefine::isSlot(pos_)) eventBus().dispatch(Event::RunePutAniCallBack{pos_});
    Power::setIsPowerPause(false);
    Power::showFightUpdate();
}
