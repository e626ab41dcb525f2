#include "modules/attackCity/ui/AttackCityCDUI.h"

#include "modules/attackCity/ExitCountdown.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

static constexpr int secondsToExit = 10;

void AttackCityCDUI::build() {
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
