#include "modules/guide/ui/GuideRideUI.h"

#include "core/base/UserAction.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "modules/guide/GuideInterface.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/define/MoveDefine.h"

// The finger's first pause, movement and second pause, in seconds.
static constexpr float GUIDE_RIDE_MOVE_TIME1 = 0.5f, GUIDE_RIDE_MOVE_TIME = 1.5f, GUIDE_RIDE_MOVE_TIME2 = 0.5f;
static constexpr float GUIDE_RIDE_MOVE_length = 150;
static constexpr int COUNTDOWN_TIME = 10, textMountsIn = 70875;

void GuideRideUI::build() {
    using namespace engine;
    touchEnabled = true;
    touchChildren = false;
    on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onTouch(event.touch); });
    constexpr Vec2 stroke{0, GUIDE_RIDE_MOVE_length};
    finger->runAction(repeatForever(sequence(delay(GUIDE_RIDE_MOVE_TIME1), moveBy(GUIDE_RIDE_MOVE_TIME, stroke),
                                             delay(GUIDE_RIDE_MOVE_TIME2), moveBy(0, stroke * -1))));
}

void GuideRideUI::onShow() {
    // The player can't mount during an attack, and another attack would dismount him. The tap that opened this screen
    // wasn't meant to stop auto-fight, or the main quests would wait.
    {
        UserAction::ByItself byItself;
        onHook().stopOnHook();
    }
    setCountdown(*this, COUNTDOWN_TIME, [this](int left) {
        tipstxt->setString(lang(textMountsIn, left));
        if (left == 0) mount();
    });
}

void GuideRideUI::onTouch(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began) beginTouchPos_ = touch.p;
    if (touch.etype != TouchPhase::ended || !beginTouchPos_) return;
    if (touch.p.y - beginTouchPos_->y > BattleConsts::SLIDE_CHECK_DISTANCE) mount();
}

// Waits until an attack or jump is over.
static void mountWhenFree(int triesLeft) {
    using enum StateConsts::States;
    constexpr float secondsBetweenTries = 0.1f;
    std::optional<StateConsts::States> state = sceneProxy().getPlayerState();
    if (state == Idle || state == Move) return sceneProxy().playerUpRide();
    if (triesLeft > 0) mainScene().delayCall([triesLeft] { mountWhenFree(triesLeft - 1); }, secondsBetweenTries);
}

void GuideRideUI::mount() {
    constexpr int maxTries = 20;
    mountWhenFree(maxTries);
    closeUI();
}

// The quests continue even if the player doesn't mount. The delay gives him time to mount.
void GuideRideUI::onHide() {
    stopCountdown(*this);
    mainScene().delayCall(GuideInterface::continueRunTask, 1);
}
