/*
 * Moves the joystick's knob and base under the finger and turns their direction into walking
 * orders for the player. doTouchStart() starts a timer, follow() works out the direction, tick()
 * sends it on, and doTouchEnd() stops the player and puts everything back. The timer also serves
 * as the sign that the stick is working, so follow() does nothing before doTouchStart().
 */
#include "modules/battleScene/virtualRocker/VirtualRockerUI.h"

#include "core/Platform.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

static constexpr float SENSITIVITY = 13, STEP_DISTANCE = 80;
static constexpr Rect MOVE_REGION = Rect::between(-50, -50, 180, 50);  // where the base can move, relative to its home
static constexpr int BG_ALPHA_FADE_OUT = 0, DOT_ALPHA_FADE_OUT = 180;
static constexpr double tickSeconds = 0.03;
// With ticks of 0.03 seconds, a held stick gives an order about every 0.12 seconds.
static constexpr int ticksPerStep = 4;

void VirtualRockerUI::build() {
    bg->setOpacity(BG_ALPHA_FADE_OUT);
    dot->setOpacity(DOT_ALPHA_FADE_OUT);
    listen<Event::HideViewInMainUI>([this](const Event::HideViewInMainUI& covered) {
        if (covered.flag && isWorking()) doTouchEnd();
    });
}

void VirtualRockerUI::onHide() {
    if (isWorking()) doTouchEnd();
}

void VirtualRockerUI::doTouchStart(Vec2 at) {
    // A start without an end before it would otherwise leave two timers running.
    screen().delTimer(timer_);
    timer_ = every(tickSeconds, [this] { tick(); });
    master().state().virtualRockerWorking = true;
    hasLeftDeadZone_.reset();
    start_ = at;
    fade(0.1f, 255, 255);
    eventBus().dispatch(Event::RockerTouchStart{});
}

void VirtualRockerUI::doTouchMove(Vec2 at) {
    bool trembles = std::abs(at.x - start_.x) < SENSITIVITY_MOVE && std::abs(at.y - start_.y) < SENSITIVITY_MOVE;
    if (!trembles) follow(at);
}

void VirtualRockerUI::follow(Vec2 at) {
    if (!isWorking()) return;
    Vec2 home = rocker->centerInner();
    // centre is the base's offset from its home, and drag leads from the base's centre to the
    // finger.
    Vec2 centre = bg->getPosition() - home, drag = at - CENTER_POS_IN_STAGE - centre;
    float length = drag.length();
    Vec2 knob = length > RADIUS ? drag * (RADIUS / length) : drag;
    // The base takes up what the knob can't reach. With the base at home and the finger 100 to the
    // right, the knob stops at 65 and the base moves by 35. If the clamp below holds the base
    // back, the knob stays behind the finger.
    centre += drag - knob;
    centre.x = std::clamp(centre.x, MOVE_REGION.minX(), MOVE_REGION.maxX());
    centre.y = std::clamp(centre.y, MOVE_REGION.minY(), MOVE_REGION.maxY());
    bg->setPosition(home + centre);
    dot->setPosition(home + centre + knob);

    // Once the finger has left the dead zone, it stays so until the next start, and small drags
    // steer too.
    if (hasLeftDeadZone_ != true) hasLeftDeadZone_ = length >= SENSITIVITY;
    // Keeps the direction but makes the length 80, however far the drag. A length of 0 has no
    // direction, so the former step stays.
    if (length > 0) step_ = drag * (STEP_DISTANCE / length);
    // Lets the very next tick send the new direction, without waiting for the fourth.
    stepNum_ = 0;
}

void VirtualRockerUI::tick() {
    if (stepNum_++ % ticksPerStep != 0 || hasLeftDeadZone_ == false) return;
    if (std::optional<Vec2> player = sceneProxy().getPlayerPosition()) sceneProxy().playerRockerMove(*player + step_);
}

void VirtualRockerUI::doTouchEnd() {
    // Clearing timer_ makes isWorking() false, so a second end from another path is skipped by the
    // callers that ask.
    screen().delTimer(std::exchange(timer_, nullptr));
    master().state().virtualRockerWorking = false;
    step_ = {};
    bg->setPosition(rocker->centerInner());
    dot->setPosition(rocker->centerInner());
    fade(0.2f, BG_ALPHA_FADE_OUT, DOT_ALPHA_FADE_OUT);
    sceneProxy().playerRockerStand();
    eventBus().dispatch(Event::RockerTouchEnd{});
}

void VirtualRockerUI::fade(float seconds, int base, int knob) {
    // A fade that still runs would work against the new one.
    bg->stopAllActions();
    dot->stopAllActions();
    bg->runAction(engine::fadeTo(seconds, base));
    dot->runAction(engine::fadeTo(seconds, knob));
}
