/*
 * Tries the gallery's main window as a whole: its controls, the picture that its render texture
 * copies, and the memory that its frames take. The tests work on what is really shown, through
 * node paths, a photo of the drawn frame and a count of allocations.
 */
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/gallery/Gallery.h"
#include "platform/engine/Director.h"
#include "tests/Allocations.h"
#include "tests/Camera.h"
#include "tests/TestClient.h"

TEST(Gallery, ItsControlsWorkOnWhatIsShown) {
    TestClient game;
    auto text = [&](const char* path) { return dynamic_cast<Label&>(game.hand.find(path)).getString(); };
    uiManager().openUI(Screen::Gallery);
    game.hand.run("tap btnGold; wait 1; tap tabs/attack_1; tap skin; tap btnPlain");
    EXPECT_EQ(text("power"), "129846");
    EXPECT_EQ(dynamic_cast<Progress&>(game.hand.find("hp")).getPercent(), 100);
    EXPECT_EQ(game.said(), list<std::string>("该功能尚未开启"));
    // Seven characters are typed and four are left after one backspace, so the field accepts five.
    game.hand.run("tap name; type 长风破浪会有时; key backspace; key enter");
    EXPECT_EQ(text("letters/large"), "长风破浪");
    game.hand.tap("slow");
    EXPECT_LT(director().timeScale(), 1);
    // The time scale belongs to the director and not to the window, so closing must restore it, or
    // the rest of the game would stay slow.
    game.hand.run("tap close; wait 1");
    EXPECT_EQ(director().timeScale(), 1);
}

TEST(Gallery, TheRenderTextureShowsWhatItCopies) {
    Camera camera;
    TestClient game;
    uiManager().openUI(Screen::Gallery);
    game.run(1);
    Camera::Photo photo = camera.take();
    auto at = [&](const char* path, float across, float up) {
        DisplayObject& node = game.hand.find(path);
        return photo.at(node.convertToWorldSpace(node.innerPoint(across, up)));
    };
    Color sky = at("fight", 0.06f, 0.92f), copy = at("copies", 0.06f, 0.96f), ground = at("copies", 0.5f, 0.5f);
    // Adds up the differences of the three channels, from 0 to 765. The ground must differ clearly
    // from the sky, or a photo in one flat colour would pass.
    auto apart = [](Color a, Color b) { return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b); };
    EXPECT_LT(apart(sky, copy), 20);
    EXPECT_GT(apart(sky, ground), 60);
}

TEST(Gallery, ASteadyFrameTakesNoMemory) {
    TestClient game;
    uiManager().openUI(Screen::Gallery);
    auto frames = [&](int count) {
        long before = allocations();
        for (; count > 0; --count) {
            game.client.frame(1.0 / 30);
            game.client.draw();
        }
        return allocations() - before;
    };
    // Shows that the counter works at all; otherwise the zero at the end would prove nothing.
    EXPECT_GT(frames(1), 0);
    // until all lists have reached their final size
    for (int round = 0; round < 3; ++round) {
        // Finishes the pending textures first, so that none arrives and allocates during the
        // measured frames.
        textures().finish();
        frames(120);
    }
    EXPECT_EQ(frames(240), 0);
}
