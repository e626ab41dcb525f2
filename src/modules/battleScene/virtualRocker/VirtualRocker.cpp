/*
 * Decides which finger steers the joystick and whether the scene still gets its touches. The main
 * scene passes touches to touch(), which sorts them by phase and finger into began(), moved() and
 * ended(). finger_ is the state they share: while it is set, no second finger can take the stick.
 */
#include "modules/battleScene/virtualRocker/VirtualRocker.h"

#include "core/SystemEvents.h"
#include "core/managers/UIManager.h"
#include "core/scene/MainScene.h"
#include "modules/battleScene/Hud.h"

static constexpr Rect widerArea = Rect::between(10, 10, 440, 310);

void VirtualRocker::build() {
    stick_ = hudPiece<VirtualRockerUI>();
    // The HUD's own handler is asked first. The weak reference guards the captured this, since the
    // callback stays with the main scene after this panel has gone.
    mainScene().takesFinger = [this, alive = WeakRef<Panel>(&screen())](const TouchRecord& finger) {
        return (hud().takesFinger && hud().takesFinger(finger)) || (alive && touch(finger));
    };
    // In the background the touch's end would be missed.
    listen<Event::EnterBackground>([this](const Event::EnterBackground&) {
        if (finger_) ended();
    });
}

// Just forgets the finger; the stick ends its own work in its onHide().
void VirtualRocker::onHide() { finger_.reset(); }

bool VirtualRocker::checkInStartTouchArea(Vec2 point) {
    return (point - VirtualRockerUI::CENTER_POS_IN_STAGE).length() <= VirtualRockerUI::RADIUS;
}

bool VirtualRocker::checkInFullRockerArea(Vec2 point) {
    // The strict comparisons leave out the far edges, so a point with x = 440 is outside.
    return widerArea.contains(point) && point.x < widerArea.maxX() && point.y < widerArea.maxY();
}

bool VirtualRocker::isUsable() const { return screen().isRunning() && uiManager().checkCanTouchVirtualRocker(); }

bool VirtualRocker::touch(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began) return began(touch);
    if (!finger_ || finger_->id != touch.id) return false;
    return touch.etype == TouchPhase::moved ? moved(touch.p) : ended();
}

// Buttons and windows near the stick keep their touches.
bool VirtualRocker::began(const TouchRecord& touch) {
    if (finger_ || !isUsable() || !stick_->isInSight() || !checkInFullRockerArea(touch.p)) return false;
    if (mainScene().getTouchedChild(touch.p) != &mainScene().sceneTouchLayer()) return false;
    bool onStick = checkInStartTouchArea(touch.p);
    finger_ = {.id = touch.id, .beginPoint = touch.p, .isPending = !onStick, .isTaken = onStick};
    if (!onStick) return false;
    stick_->doTouchStart(touch.p);
    stick_->follow(touch.p);
    return true;
}

bool VirtualRocker::moved(Vec2 at) {
    if (!isUsable()) return ended();
    // The first move starts the stick but still goes to the scene, even if it is a long one.
    if (std::exchange(finger_->isPending, false)) {
        stick_->doTouchStart(at);
        return false;
    }
    Vec2 way = at - finger_->beginPoint;
    // The larger of the two axes counts, measured from the first point. From (250, 200), a move to
    // (258, 205) isn't enough with 8, but (264, 205) is with 14. Once taken, the finger stays
    // taken when it comes back.
    if (std::max(std::abs(way.x), std::abs(way.y)) >= VirtualRockerUI::SENSITIVITY_MOVE) finger_->isTaken = true;
    if (finger_->isTaken) stick_->doTouchMove(at);
    return finger_->isTaken;
}

// A mere tap near the stick goes to the world.
bool VirtualRocker::ended() {
    // Needs a finger, which the callers check. It is cleared here, while its last state is still
    // read for the answer.
    bool wasTaken = std::exchange(finger_, std::nullopt)->isTaken;
    if (stick_->isWorking()) stick_->doTouchEnd();
    return wasTaken;
}
