/*
 * Runs a timed bar that MainUIShowCollectBar starts. Ticks add up the time and move the bar with
 * its head until the time is reached; then the bar closes and CollectBarFinish is sent. A hide
 * event or a disconnect ends it without that event. The visibility of the collect node doubles as
 * the running state, so hiding it and deleting the timer belong together.
 */
#include "modules/battleScene/status/CollectBarManager.h"

#include "core/SystemEvents.h"
#include "core/base/Stage.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "modules/battleScene/BattleScene.h"

static constexpr int textInterrupted = 6003;
static constexpr double collectTick = 0.05;

void CollectBarManager::build() {
    Vec2 beyondLayout{stage().width() - Stage::designSize.width, stage().height() - Stage::designSize.height};
    collect->moveHome(beyondLayout * 0.5f);  // above the player, who stands in the middle of the window
    listen<Event::MainUIShowCollectBar>([this](auto& sing) { showCollectBar(sing.singTime, sing.singDescribe); });
    listen<Event::MainUIHideCollectBar>(&CollectBarManager::hideCollectBar);
    listen<Event::Disconnect>(&CollectBarManager::onDisConnect);
}

void CollectBarManager::showCollectBar(double seconds, const std::string& text) {
    collectTime_ = seconds;
    collecttxt->setString(text);
    // A running bar keeps its timer and elapsed time. One that is 2 s into 5 s and gets 4 s goes
    // on from 50 instead of 40 percent.
    if (isPlaying()) return;
    audioEngineManager().playEffect(Sound::COLLECT_EFFECT_ID);
    collect->setVisible(true);
    keepClearOf(*collect);
    elapsed_ = 0;
    setCollectBarPercent(0);
    timer_ = every(collectTick, [this] { tick(); });
}

void CollectBarManager::hideCollectBar() {
    collect->setVisible(false);
    screen().delTimer(std::exchange(timer_, nullptr));
}

void CollectBarManager::tick() {
    elapsed_ += collectTick;
    // Adding 0.05 repeatedly isn't exact, so 0.01 is allowed: a bar of 1 s ends at the 20th tick
    // even if the sum is a little below 1.
    if (elapsed_ < collectTime_ - 0.01) return setCollectBarPercent(percentOf(elapsed_, collectTime_));
    // Closed before the event, so that a listener can start the next bar at once.
    hideCollectBar();
    eventBus().dispatch(Event::CollectBarFinish{});
}

void CollectBarManager::setCollectBarPercent(double percent) {
    bar->setPercent(percent);
    Rect box = bar->getBoundingBox();
    collectpghead->setPositionX(box.x + box.width * float(percent) / 100);
}

void CollectBarManager::onDisConnect() {
    if (!isPlaying()) return;
    say(textInterrupted);
    hideCollectBar();
}
