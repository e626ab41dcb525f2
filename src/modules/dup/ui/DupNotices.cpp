/*
 * Runs four small notices about a dungeon run. The countdown, the warning and the victory banner
 * close themselves by timers; the first two also listen for events that end them early. The reward
 * bubble sets no timer and places itself over an anchor if it is given one.
 */
#include "modules/dup/ui/DupNotices.h"

#include "core/SystemEvents.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Motions.h"
#include "modules/dup/ui/AwardCells.h"

static constexpr double secondsOfWarning = 5;

void DupEnterCDUI::onShow(int seconds) {
    need("countdown2").setScale(3);
    listen<Event::Disconnect>([this](auto&) { closeUI(); });
    count(seconds);
}

// Calls itself once a second: from 3 it shows 3, 2 and 1, and closes at 0. A start of zero or less
// closes at once.
void DupEnterCDUI::count(int left) {
    if (left <= 0) return closeUI();
    countDown->setString(left);
    after(1, [this, left] { count(left - 1); });
}

// The five seconds begin here, so that a second onShow doesn't restart them.
void DupWarningUI::build() {
    using namespace engine;
    noBoundingBox = true;
    banner->setCascadeOpacityEnabled(true);
    banner->runAction(repeatForever(sequence(fadeTo(0.4f, 140), fadeTo(0.4f, 255))));
    after(secondsOfWarning, [this] { closeUI(); });
    listen<Event::DupExpNextWave>([this](auto&) { closeUI(); });
    listen<Event::DupEnd>([this](auto&) { closeUI(); });
}

void DupVictoryUI::onShow() {
    using namespace engine;
    constexpr float bannerSeconds = 0.25f, startScale = 3;
    constexpr double secondsShown = 3.5;
    noBoundingBox = true;  // otherwise the turning rays would catch many taps
    audioEngineManager().playEffect(Sound::DupSuccess);
    win->setCascadeOpacityEnabled(true);
    win->setScale(startScale);
    win->setOpacity(0);
    // Shrinks from triple size to 0.9 while fading in, then grows back to 1, which gives a small
    // bounce.
    win->runAction(sequence(together(scaleTo(bannerSeconds, 0.9f), fadeTo(bannerSeconds, 255)), scaleTo(0.1f, 1)));
    rotate(*rays, 2);
    after(secondsShown, [this] { closeUI(); });
}

void DupRewardTipsUI::onShow(const DupRewardTips& tips) {
    shown_ = tips;
    showAwardCells(*grid, "grid", tips.awards);
    if (tips.anchor) pointAt(*tips.anchor.get());
}

// Puts the bubble's bottom middle on the anchor's top middle, going through world space because
// the two have different parents. It reads shown_.offset, so shown_ must be set first.
void DupRewardTipsUI::pointAt(DisplayObject& anchor) {
    Size size = anchor.getContentSize();
    goods->setAnchorPoint({0.5f, 0});
    goods->setPosition(convertToNodeSpace(anchor.convertToWorldSpace({size.width / 2, size.height})) + shown_.offset);
}
