/*
 * Plays two fireworks in a row and counts the lights in the effect layer at chosen moments, first
 * before they begin, then during each of them and last after clearing.
 */
#include "core/scene/MainScene.h"
#include "core/ui/EffectAnimation.h"
#include "modules/festivalActivity/Fireworks.h"
#include "tests/TestClient.h"

// Other nodes may share the layer, so only effect animations are counted.
static std::size_t lightsInTheSky() {
    std::size_t lights = 0;
    mainScene().uiEffectLayer().eachChild([&](DisplayObject& node) {
        if (dynamic_cast<EffectAnimation*>(&node)) ++lights;
    });
    return lights;
}

TEST(Fireworks, TwoFollowEachOtherAndEndAtOnceWhenCleared) {
    TestClient game;
    FestivalInterface::playYanhuaEffect();
    FestivalInterface::playYanhuaEffect();
    game.run(0.9);
    EXPECT_EQ(lightsInTheSky(), 0u);
    game.run(2);
    EXPECT_GT(lightsInTheSky(), 3u);
    textures().finish();
    game.run(4.9);  // into the second fireworks
    EXPECT_GT(lightsInTheSky(), 3u);
    // Six seconds without a light show that nothing is left waiting to start.
    FestivalInterface::clearYanhua();
    game.run(6);
    EXPECT_EQ(lightsInTheSky(), 0u);
}
