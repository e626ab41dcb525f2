// VELKARO_PICTURES=<folder> saves what the device draws.

#include "platform/engine/DrawNode.h"
#include "platform/engine/Files.h"
#include "platform/engine/Picture.h"
#include "platform/engine/RenderTexture.h"
#include "platform/engine/Window.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace engine;

namespace {

// No channel is 0 or 255, so halving, adding and blending all leave a change that can be measured.
const Color red{200, 40, 40}, green{40, 180, 60}, blue{40, 60, 200}, ground{90, 110, 90};

// Four fields: red and green above, blue and transparent below.
Pixels fields(int side) {
    // Four bytes per pixel, and the rows start at the top, so red and green are written first.
    Pixels pixels{side, side, 4, {}};
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            Color color = y * 2 < side ? (x * 2 < side ? red : green) : (x * 2 < side ? blue : Color{0, 0, 0, 0});
            for (int value : {color.r, color.g, color.b, color.a}) pixels.bytes.push_back(std::uint8_t(value));
        }
    }
    return pixels;
}

// Draws into one offscreen window that all tests of the suite share. The constructor begins a
// frame and paints the ground, a test adds its drawing, and finish() ends the frame and copies it
// into shot. Only then can at() be used, as shot is empty before.
struct Drawing : testing::Test {
    static void SetUpTestSuite() {
        // Must be set before the window starts SDL's video. As the driver is chosen explicitly,
        // Window accepts it and takes the design size, 1280 by 720, on which at() relies.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        window = std::make_unique<Window>("test");
    }
    // By now each test's textures and renderer are gone, so nothing outlives the device it uses.
    static void TearDownTestSuite() { window.reset(); }
    static std::unique_ptr<Window> window;

    Drawing() {
        renderer.begin(window->view());
        renderer.fill({}, {0, 0, 1280, 720}, ground);
    }

    void finish(const std::string& name) {
        renderer.end();
        shot = window->picture();
        window->present();
        const char* folder = std::getenv("VELKARO_PICTURES");
        if (folder) writeFile(std::string(folder) + "/" + name + ".png", writePng(shot));
    }
    Color at(int x, int y) const {  // counted like nodes, from the lower left
        // The rows of shot count from the top: y = 95 is row 719 - 95 = 624.
        const std::uint8_t* p = &shot.bytes[std::size_t((719 - y) * 1280 + x) * 4];
        return {p[0], p[1], p[2]};
    }
    static Paint place(float x, float y, const Look* look = nullptr) { return {Transform::move({x, y}), {}, look}; }

    // The order matters, as members are built from top to bottom: files needs the folder, textures
    // needs files, and picture needs textures.
    TempFolder folder;
    Files files{folder / ""};
    Textures textures{files, &window->device()};
    Renderer renderer{&window->device()};
    Ref<Texture> picture = textures.fromPixels(fields(64));
    const Rect whole{0, 0, 1, 1}, square{0, 0, 100, 100};
    Pixels shot;
};

std::unique_ptr<Window> Drawing::window;

// Leaves room for rounding in the driver: each channel may be off by up to 3. Alpha isn't
// compared.
void expectNear(Color is, Color wanted, const char* where) {
    EXPECT_TRUE(std::abs(is.r - wanted.r) < 4 && std::abs(is.g - wanted.g) < 4 && std::abs(is.b - wanted.b) < 4)
        << where << ": " << int(is.r) << " " << int(is.g) << " " << int(is.b);
}

}  // namespace

TEST_F(Drawing, PicturesTakeLooksAndColours) {
    Look gray, unknown, halved, added;
    gray.program = "Gray";
    unknown.program = "NoSuchProgram";
    halved.program = "Half";
    halved.values = {{"share", {0.5f}}};
    added.blend = Blend::add;
    // Supplies the source for "Half" alone. Any other path gets an empty text, and a picture with
    // such a look must come out as if it had none.
    window->device().setShaderReader([](const std::string& path) {
        if (path != "shader/Half.fsh") return "";
        return "uniform float share; void main() { gl_FragColor = texel(v_uv) * v_color * vec4(vec3(share), 1.0); }";
    });
    renderer.picture(picture, place(20, 20), square, whole);
    renderer.picture(picture, place(140, 20, &gray), square, whole);
    renderer.picture(picture, place(260, 20, &unknown), square, whole);
    renderer.picture(picture, place(380, 20, &halved), square, whole);
    renderer.picture(picture, place(500, 20, &added), square, whole);
    renderer.picture(textures.missing(), place(620, 20), square, whole);
    // Mirrored about its left edge and moved to 840, the picture covers x 740 to 840. The point
    // checked at 765 is 75 from its left side, in the green field, and half of green over the
    // ground gives {65, 145, 75}.
    renderer.picture(picture, {{-1, 0, 0, 1, 840, 20}, {255, 255, 255, 128}}, square, whole);
    finish("looks");

    expectNear(at(45, 95), red, "upper left");
    expectNear(at(95, 95), green, "upper right");
    expectNear(at(45, 45), blue, "lower left");
    expectNear(at(95, 45), ground, "transparent");
    expectNear(at(165, 95), {88, 88, 88}, "gray");
    expectNear(at(285, 95), red, "an unknown program leaves the usual one");
    expectNear(at(405, 95), {100, 20, 20}, "a program with its value");
    // The sum with the ground is cut off at 255: 200 + 90 becomes 255, 40 + 110 is 150, and 40 +
    // 90 is 130.
    expectNear(at(525, 95), {255, 150, 130}, "added");
    EXPECT_NE(at(621, 21).r, ground.r) << "a missing picture has its placeholder";
    expectNear(at(765, 95), {65, 145, 75}, "mirrored and half transparent");
}

TEST_F(Drawing, ClipsAndMasksCutOffWhatIsOutside) {
    auto fillAll = [&](Color color) { renderer.fill({}, {0, 0, 1280, 720}, color); };
    renderer.pushClip(place(20, 20), square);
    renderer.pushClip(place(70, 70), square);  // leaves the range 70 to 120
    fillAll(red);
    // A picture point (x, y) lands at (160 + x - y, 60 + x + y). So (4, 46) in the blue field
    // comes to (118, 110), inside both clips, while the part at x = 125 is cut off.
    renderer.picture(picture, {{1, 1, -1, 1, 160, 60}, {}}, square, whole);  // turned: needs the device's scissor
    renderer.pop();
    renderer.pop();
    // The corners land at (300, 20), (370, 90), (300, 160) and (230, 90). The point (250, 40) is
    // within the box around them but outside the square, so clipping to the box alone would fail
    // here.
    renderer.pushClip({{0.7f, 0.7f, -0.7f, 0.7f, 300, 20}, {}}, square);  // standing on its corner
    fillAll(green);
    renderer.pop();
    // The outer mask lets through the three opaque fields. The inner one narrows this to the left
    // half, so blue may appear only at x 400 to 450.
    renderer.pushMask([&] { renderer.picture(picture, place(400, 20), square, whole); }, 0.5f);
    renderer.pushMask([&] { renderer.fill(place(400, 20), {0, 0, 50, 100}, {}); }, 0);
    fillAll(blue);
    renderer.pop();
    // Ending the inner mask must bring back the outer one. This strip reaches from y = 40 to 90
    // across the right half, whose opaque field starts at y = 70, so only its upper part shows.
    renderer.fill(place(480, 40), {0, 0, 10, 50}, red);
    renderer.pop();
    finish("limits");

    expectNear(at(75, 110), red, "where both meet");
    expectNear(at(118, 110), blue, "a turned picture inside");
    expectNear(at(125, 110), ground, "and cut off outside");
    expectNear(at(60, 110), ground, "outside the inner one");
    expectNear(at(130, 110), ground, "outside the outer one");
    expectNear(at(300, 90), green, "in the turned one");
    expectNear(at(250, 40), ground, "in its box, but beside it");
    expectNear(at(425, 45), blue, "in both masks");
    expectNear(at(475, 95), ground, "in the first only");
    expectNear(at(485, 85), red, "the inner mask has ended");
    expectNear(at(485, 45), ground, "the outer mask is transparent there");
}

TEST_F(Drawing, ALargePictureComesInOverSeveralFrames) {
    Pixels large = fields(1360);
    writeFile(folder / "large.png", writePng(large));
    files.addSearchPath(folder.path);
    Ref<Texture> texture = textures.load("large.png", 0);
    // A load that has ended counts as begun too, so a failure can't keep the loops waiting for a
    // handle.
    auto hasBegun = [&] { return texture->handle() || texture->ended(); };
    while (!hasBegun()) textures.poll(0);
    // Stops the test if the picture failed or was complete at once, as there would be no frames to
    // count.
    ASSERT_FALSE(texture->ended());
    int frames = 0;
    for (; !texture->ended(); ++frames) textures.poll(0);
    EXPECT_GE(frames, 6);
    EXPECT_EQ(texture->width(), 1360);
    Pixels uploaded = window->device().readTexture(texture->handle(), 1360, 1360);
    EXPECT_TRUE(uploaded.bytes == large.bytes);

    std::size_t before = textures.bytes();
    // Let go before the next load, so that the finished texture isn't held any longer and its
    // bytes are given back.
    texture = nullptr;
    texture = textures.load("large.png", 0);
    while (!hasBegun()) textures.poll(0);
    texture = nullptr;  // nobody needs the rest
    textures.finish();
    // The first texture was in the earlier sum. Neither it nor the abandoned second one may be
    // counted now, so the sum falls by one picture: 1360 * 1360 * 4 bytes.
    EXPECT_EQ(textures.bytes(), before - large.bytes.size());
    finish("large");
}

TEST_F(Drawing, ATargetKeepsAPicture) {
    auto target = textures.target(100, 100);
    // The target has 100 pixels a side but is drawn to in 200 units, so the clip at 100 units
    // keeps its left half.
    renderer.pushTarget(target, {200, 200});
    renderer.pushClip({}, {0, 0, 100, 200});
    renderer.picture(picture, {}, {0, 0, 200, 200}, whole);
    renderer.pop();
    renderer.popTarget();
    renderer.picture(target, place(20, 20), square, whole);
    finish("target");

    expectNear(at(45, 95), red, "upper left");
    expectNear(at(45, 45), blue, "lower left");
    expectNear(at(95, 95), ground, "clipped");
    Pixels read = window->device().readTexture(target->handle(), 100, 100);
    // Row 10 and column 10 lie in the red field. If the rows counted from the bottom, this would
    // be blue, whose red channel is 40 instead of 200.
    EXPECT_EQ(read.bytes[4 * (10 * 100 + 10)], red.r) << "rows count from the top";
}

TEST_F(Drawing, ARenderTextureKeepsAMomentOfItsOwnScene) {
    auto scene = make<Node>();
    auto mark = make<DrawNode>();
    mark->drawDot({20, 80}, 10, red);
    scene->addNode(mark);
    auto still = make<RenderTexture>(textures, Size{100, 100}, 2);
    still->setPosition(300, 300);
    scene->addNode(still);
    // The node is part of the scene it captures, and the second time it already holds a picture.
    for (int again = 0; again < 2; ++again) still->capture(renderer, *scene);
    // With the mark gone from the scene, the red at (320, 380) can only come from the captured
    // picture: the node's position plus (20, 80).
    mark->clear();
    scene->visit(renderer, {});
    finish("render-texture");
    EXPECT_EQ(at(320, 380), red);
    EXPECT_EQ(at(320, 320), ground);
    EXPECT_EQ(at(20, 80), ground);
}

TEST_F(Drawing, ARectangleMayReachPastItsTexture) {
    Picture tile;
    // The rectangle is 100 wide, the texture only 64. The rest must stay empty: repeated, the
    // texture would show red at (80, 90).
    tile.show(picture, Rect{0, 0, 100, 100});
    tile.draw(renderer, {}, tile.size());
    finish("past-the-edge");
    EXPECT_EQ(at(50, 90), green);
    EXPECT_EQ(at(10, 40), blue);
    EXPECT_EQ(at(80, 90), ground);
    EXPECT_EQ(at(10, 20), ground);
}

TEST_F(Drawing, PicturesStretchBySlicesAndShowPartsOfADial) {
    Picture nine;
    nine.show(picture);
    // The outer 16 pixels keep their size, and the middle 32 stretch to 300 - 32 = 268. The change
    // from red to green comes at x = 20 + 16 + 134 = 170.
    nine.slices = Slices{16, 16, 32, 32};
    nine.draw(renderer, place(20, 20), {300, 64});
    Picture dial;
    dial.show(picture);
    // A fifth of a turn is 72 degrees, clockwise from the top. The point (470, 110) is about 27
    // degrees to the right of the top, seen from the middle at (450, 70), and (430, 110) as far to
    // the left.
    dial.sweep = 0.2f;
    dial.draw(renderer, place(400, 20), {100, 100});
    dial.sweepBack = true;
    dial.draw(renderer, place(520, 20), {100, 100});
    dial.sweep = {};
    // Three tenths of the width, so the bar ends at x = 640 + 30 = 670.
    dial.shown = {0, 0, 0.3f, 1};
    dial.draw(renderer, place(640, 20), {100, 100});
    finish("pictures");

    expectNear(at(30, 75), red, "corner");
    expectNear(at(150, 75), red, "the middle stretches to half the width");
    expectNear(at(180, 75), green, "and its other half");
    expectNear(at(470, 110), green, "a fifth of the dial");
    expectNear(at(430, 110), ground, "the rest");
    expectNear(at(550, 110), red, "backwards");
    expectNear(at(590, 110), ground, "not forwards");
    expectNear(at(660, 110), red, "a part of the bar");
    expectNear(at(675, 110), ground, "no more of it");
}

// One side keeps its design length and the other follows the window: 1280 * 768 / 1024 = 960. A
// minimised window has no shape to follow and gets the design size, which also avoids a division
// by zero.
TEST(View, FollowsTheWindowsShape) {
    EXPECT_EQ(viewOf({1280, 720}), (Size{1280, 720}));
    EXPECT_EQ(viewOf({1024, 768}), (Size{1280, 960}));  // higher: as wide as designed
    EXPECT_EQ(viewOf({1600, 720}), (Size{1600, 720}));  // wider: as high as designed
    EXPECT_EQ(viewOf({0, 0}), (Size{1280, 720}));       // minimised
}
