/*
 * Turns touches into orders for the hero: mount, dismount or walk. onTouchWorld filters out swipes
 * before it passes a touch on, and onTouchMap lets only a touch that both began and ended on the
 * ground reach onGroundTapped. The two share beganOnGround_, which is cleared when a touch begins
 * and set if the ground receives that beginning.
 */
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/earlier/BattleInterface.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace earlier {

// A long swipe up or down makes the hero mount or dismount, even if it crosses a figure.
void BattleScene::onTouchWorld(TouchRecord touch) {
    if (touch.etype == TouchPhase::began) {
        beginTouchPos_ = touch.p;
        beganOnGround_ = false;
    }
    // Only the end of a touch yields a start point, and taking it empties the member. In other
    // phases, or without a known beginning, rise stays 0 and nothing counts as a swipe.
    std::optional<Vec2> start = touch.etype == TouchPhase::ended ? std::exchange(beginTouchPos_, {}) : std::nullopt;
    float rise = start ? touch.p.y - start->y : 0;
    bool isSwipe = std::abs(rise) > BattleDefine::SLIDE_CHECK_DISTANCE;
    if (isSwipe || sceneModel().isLeavingMap()) {
        touch.etype = TouchPhase::out;  // releases the pressed figure
        beganOnGround_ = false;
    }
    // Must be worked out before touch() below, since onTouchMap resets beganOnGround_ when the
    // touch ends.
    bool isOnObject = start && !isSwipe && !beganOnGround_;
    this->touch(touch);
    if (isOnObject) objectTap_.note(touch.p);
    if (isSwipe && rise > 0) BattleInterface::playerUpRide();
    else if (isSwipe) BattleInterface::playerDownRide();
}

void BattleScene::onTouchMap(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began) beganOnGround_ = true;
    if (touch.etype != TouchPhase::ended) return;
    bool isTap = std::exchange(beganOnGround_, false);
    if (isTap && player_ && !objectTap_.isRepeatedBy(touch.p))
        onGroundTapped(map_->getSceneLayer().convertToNodeSpace(touch.p));
}

void BattleScene::onGroundTapped(Vec2 exact) {
    eventBus().dispatch(Event::ClickMap{});
    // The click event above goes out even when the tap is refused here.
    if (player_->isRockerMove || !checkClickMapCancelState()) return;
    Vec2 to{std::ceil(exact.x), std::ceil(exact.y)};
    map_->showTouchPoint(to);
    Fights::stopAutoAttTarget();
    if (player_->isMoveState()) player_->synchronizePlayerPosition();
    player_->stopAutoFindPath();
    // Old commands and a walk across maps are cleared before the new walk is ordered, so that
    // neither goes on after it.
    PlayerManager::clearCommand();
    PlayerManager::clearSpanMapMove();
    BattleInterface::playerMoveTo({}, to, {.queueWhenBusy = true, .unAutoPath = true});
    eventBus().dispatch(Event::SwitchToSkillLayer{});
}

// While the hero gathers, digs or walks automatically, the first tap only shows a message, and the second stops him.
// Auto-fight shows its own message. During a jump one tap is enough.
bool BattleScene::checkClickMapCancelState() {
    constexpr double timeToConfirm = 1;
    constexpr int textStopsGathering = 6013, textStopsDigging = 6014, textTapAgainToStop = 89119;
    double now = timers().now();
    // Digging lasts as long as its progress bar, or, if a stun hid the bar early, as long as the
    // stun.
    bool digs = now < digsUntil_ || (digsAfterStun_ && player_->getVo().isStunned());
    bool gathers = player_->getIsCollecting(),
         walksAutomatically = player_->getIsAutoFindPath() && player_->isMoveState();
    const std::pair<bool, int> reasons[] = {
        {gathers, textStopsGathering}, {!gathers && digs, textStopsDigging}, {walksAutomatically, textTapAgainToStop}};
    for (std::size_t i = 0; i < std::size(reasons); ++i) {
        // Reading a confirmation also uses it up. A tap at 10.0 allows a second one until 11.0: at
        // 10.6 it passes, at 11.2 it only asks again.
        bool isConfirmed = now < std::exchange(confirmUntil_[i], 0);
        if (!reasons[i].first || isConfirmed) continue;
        confirmUntil_[i] = now + timeToConfirm;
        if (!OnHookController::isActive()) say(reasons[i].second);
        return false;
    }
    digsAfterStun_ = false;  // the player now walks somewhere else
    return true;
}

void BattleScene::listenForProgressBars() {
    eventBus().listen<Event::MainUIShowCollectBar>(lifetime(), [this](const Event::MainUIShowCollectBar& bar) {
        bool gathers = player_ && player_->getIsCollecting();
        // Gathering is known from the player himself, so only other bars count as digging: one of
        // 3 seconds shown at 20 sets 23.
        digsUntil_ = gathers ? 0 : timers().now() + bar.singTime;
    });
    eventBus().listen<Event::MainUIHideCollectBar>(lifetime(), [this](auto&) {
        // Needs the old digsUntil_, so it comes before the reset. A bar that ran its full time
        // leaves this false.
        digsAfterStun_ = player_ && player_->getVo().isStunned() && timers().now() < digsUntil_;
        digsUntil_ = 0;
    });
}

}
