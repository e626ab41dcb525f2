/*
 * Counts down from 10 in enlarged digits, then leaves the battlefield and closes itself.
 */
#include "modules/attackCity/ui/AttackCityCDUI.h"

#include "core/ui/Helpers.h"
#include "modules/attackCity/ExitCountdown.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

static constexpr int secondsToExit = 10;
static constexpr float numberScale = 1.8f;

void AttackCityCDUI::build() {
    txtCD->setScale(numberScale);
    touchEnabled = false;  // taps go to the map
}

void AttackCityCDUI::onShow() {
    setCountdown(*this, secondsToExit, [this](int left) {
        txtCD->setString(std::to_string(left));
        if (left > 0) return;
        // The map type is read at zero rather than on opening, so it is that of the map the player
        // is on then.
        exitCountdown().leave(sceneProxy().getCurMapType());
        closeUI();
    });
}
