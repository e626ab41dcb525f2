#include "modules/attackCity/ui/AttackCityCDUI.h"

#include "modules/attackCity/ExitCountdown.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

static constexpr int secondsToExit = 10;
static constexpr float numberScale = 1.8f;

void AttackCityCDUI::build() {
    txtCD->setScale(numberScale);
    touchEnabled = false;  // it has no buttons, and the world goes on below it
}

void AttackCityCDUI::onShow() {
    left_ = secondsToExit;
    txtCD->setString(std::to_string(left_));
    every(1, [this] { count(); });
}

void AttackCityCDUI::count() {
    if (left_ > 0) {
        txtCD->setString(std::to_string(--left_));
        return;
    }
    exitCountdown().leave(sceneProxy().getCurMapType());
    closeUI();
}
