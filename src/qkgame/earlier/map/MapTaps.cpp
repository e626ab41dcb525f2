// What a finger on the ground of the earlier world's map means.

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/earlier/BattleInterface.h"
#include "qkgame/earlier/hero/Player.h"
#include "qkgame/earlier/hero/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace earlier {

void BattleScene::onTouchMap(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began) beginTouchPos_ = touch.p;
    if (touch.etype != TouchPhase::ended || !beginTouchPos_ || !player_) return;
    float rise = touch.p.y - beginTouchPos_->y;
    beginTouchPos_.reset();
    if (rise > BattleDefine::SLIDE_CHECK_DISTANCE) return BattleInterface::playerUpRide();
    if (rise < -BattleDefine::SLIDE_CHECK_DISTANCE) return BattleInterface::playerDownRide();
    onGroundTapped(map_->getSceneLayer().convertToNodeSpace(touch.p));
}

void BattleScene::onGroundTapped(Vec2 exact) {
    eventBus().dispatch(Event::ClickMap{});
    if (player_->isRockerMove || !checkClickMapCancelState()) return;
    Vec2 to{std::ceil(exact.x), std::ceil(exact.y)};
    map_->showTouchPoint(to);
    if (player_->isMoveState()) player_->synchronizePlayerPosition();
    player_->stopAutoFindPath();
    PlayerManager::clearCommand();
    PlayerManager::clearSpanMapMove();
    BattleInterface::playerMoveTo({}, to, {.queueWhenBusy = true, .unAutoPath = true});
    eventBus().dispatch(Event::SwitchToSkillLayer{});
}

// Who is on his way for a feature is stopped by a second tap only.
bool BattleScene::checkClickMapCancelState() {
    constexpr int textTapAgainToStop = 89119;
    constexpr double timeToConfirm = 1;
    if (!player_->getIsAutoFindPath()) return true;
    double now = timers().now();
    if (now < std::exchange(confirmUntil_, 0)) return true;
    confirmUntil_ = now + timeToConfirm;
    say(textTapAgainToStop);
    return false;
}

}
