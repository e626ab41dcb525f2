/*
 * Turns a finger's place into one of eight directions for the battle scene. Touches from the layer
 * reach onTouch(), which decides whether they count, and then steer() moves the dot and sends the
 * direction, or stop() centres the dot and sends DIRECTION_NIL.
 */
#include "modules/unused/ControllerUI.h"

#include "core/base/Stage.h"
#include "modules/battleScene/BattleScene.h"

// Pixels from the centre: the fewest that steer, and the most that the dot moves.
static constexpr float CONTROLLER_SENSITIVITY = 1, DOT_MOVE_RADIUS = 100;
static constexpr Rect startTouchArea{0, 0, 230, 230};
static constexpr Vec2 controllersPlace{150, 150};

void ControllerUI::build() {
    directController->setVisible(type_ == ALLWAYS_SHOW);
    add(create<MultipleTouchLayer>("fingers"))->on<Event::MultiTouchEvent>([this](const Event::MultiTouchEvent& touch) {
        onTouch(touch);
    });
}

void ControllerUI::initLayout() {
    Panel::initLayout();
    directController->setPosition(controllersPlace);
}

// Eight sectors of 45 degrees, around the axes and the diagonals.
BattleDefine::Direction ControllerUI::directionOf(Vec2 fromCentre) {
    using namespace BattleDefine;
    float across = std::abs(fromCentre.x), upwards = std::abs(fromCentre.y);
    bool right = fromCentre.x > 0, up = fromCentre.y > 0;
    // 0.414 and 2.414 are about the tangents of 22.5 and 67.5 degrees. (10, 30) is up, since 10 <=
    // 12.4, and (20, 30) is right and up. (0, 0) would count as down, but steer() leaves out such
    // short ways.
    if (across <= 0.414f * upwards) return up ? DIRECTION_UP : DIRECTION_DOWN;
    if (across >= 2.414f * upwards) return right ? DIRECTION_RIGHT : DIRECTION_LEFT;
    if (right) return up ? DIRECTION_RIGHT_UP : DIRECTION_RIGHT_DOWN;
    return up ? DIRECTION_LEFT_UP : DIRECTION_LEFT_DOWN;
}

void ControllerUI::onTouch(const Event::MultiTouchEvent& touch) {
    if (touch.etype != TouchPhase::began && touch.etype != TouchPhase::moved) return stop();
    Panel* mainScreen = uiManager().getCachedUI(Screen::BattleUI);
    // What counts is where the touch began, so a finger may leave this area and still steer.
    if (!startTouchArea.contains(touch.beganTouchPos)) return;
    if (mainScreen && mainScreen->getTouchedChild(touch.beganTouchPos)) return;
    // The controller has to be in place before steer(), which measures from its centre.
    if (type_ == TOUCH_SHOW) {
        directController->setVisible(true);
        directController->setPosition(touch.beganTouchPos);
    }
    Rect leftHalf{0, 0, stage().width() / 2, stage().height()};
    if (leftHalf.contains(touch.p)) steer(touch.p);
    else stop();
}

void ControllerUI::steer(Vec2 at) {
    Vec2 centre = directController->centerInner(), way = directController->convertToNodeSpace(at) - centre;
    // Too near the centre to tell a direction: the last command stays in force.
    if (way.length() < CONTROLLER_SENSITIVITY) return;
    // Shortens only ways above 100: one of 200 is halved, one of 50 stays.
    controllerDot->setPosition(centre + way * std::min(1.0f, DOT_MOVE_RADIUS / way.length()));
    scene_.setControllerCmd(directionOf(way));
    scene_.resetPlayerAutoMove();
}

void ControllerUI::stop() {
    directController->setVisible(type_ == ALLWAYS_SHOW);
    controllerDot->setPosition(directController->centerInner());
    scene_.setControllerCmd(BattleDefine::DIRECTION_NIL);
}
