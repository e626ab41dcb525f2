/*
 * Binds one node to two red-dot keys and switches them in turn, reading after each switch whether
 * the node is marked.
 */
#include "core/scene/MainScene.h"
#include "modules/unused/RedDotManager.h"
#include "tests/TestClient.h"

TEST(RedDot, ShowsWhileAnyKeyOfTheNodeIsOn) {
    using enum RED_DOT_CNF;
    TestClient game;
    auto node = mainScene().add(make<Control>());
    RedDotManager::addRedDotListener(*node, {CHARGE_FEEDBACK_7_AWARD});
    // A second call for the same node adds its key to the first one.
    RedDotManager::addRedDotListener(*node, {CHARGE_FEEDBACK_LOOP_AWARD});
    auto redAfter = [&](RED_DOT_CNF key, bool state) {
        RedDotManager::setRedDotStateByKey(key, state);
        return commonUI().isRed(*node);
    };
    EXPECT_TRUE(redAfter(CHARGE_FEEDBACK_7_AWARD, true));
    EXPECT_TRUE(redAfter(CHARGE_FEEDBACK_LOOP_AWARD, true));
    // The other key is still on, so the mark stays until that one goes off too.
    EXPECT_TRUE(redAfter(CHARGE_FEEDBACK_7_AWARD, false));
    EXPECT_FALSE(redAfter(CHARGE_FEEDBACK_LOOP_AWARD, false));
    RedDotManager::removeRedDotListener(*node);
    // The key goes on again, but the node no longer follows it.
    EXPECT_FALSE(redAfter(CHARGE_FEEDBACK_7_AWARD, true));
}
