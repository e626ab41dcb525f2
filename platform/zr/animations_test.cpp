/*
 * Plays small animations on a sprite and checks the shown frame and the order of callbacks. The
 * fixture writes one sheet of ten frames to a temporary folder and loads it through the real file,
 * texture and cache classes. Time moves only through director.advance(), and pending pictures are
 * loaded by textures.finish(), so each test decides whether a picture comes before or after a
 * moment of play. Callbacks append to a shared log, which shows both their order and any that are
 * missing or repeated.
 */
#include "platform/base/PackageFile.h"
#include "platform/engine/Director.h"
#include "platform/engine/DrawList.h"
#include "platform/engine/Files.h"
#include "platform/zr/FrameAnimationSprite.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

using namespace zr;

namespace {

struct Playing : testing::Test {
    Playing() {
        SheetRecord sheet{"", 10, 10, 1, {}};
        for (int i = 1; i <= 10; ++i) {
            // Frame i is a strip 1 wide and 4 high at x = i - 1, placed at (2, 0) in a figure of
            // 20 by 40. Its name tells which frame is shown.
            sheet.frames.push_back({"f" + std::to_string(i), i - 1, 0, 1, 4, {2, 0}, {20, 40}});
        }
        // An opaque white picture: 10 × 10 pixels of 4 bytes make the 400 bytes that the memory
        // tests count.
        std::string image = engine::writePng({10, 10, 4, std::vector<std::uint8_t>(400, 255)});
        engine::writeFile(folder / "10001.csprite", packed(PackedSprite{sheet, image}));
        files.addSearchPath(folder.path);
        scene->addNode(sprite);
        director.run(scene);
    }
    // An animation's number is ten times its action plus its direction, and each pair of numbers
    // is one direction's first and last frame. So 61 is action 6 in the second direction: frames 1
    // and 2, at 0.25 s each.
    Ref<FrameAnimationSet> model() {  // stands and attacks in two directions; the third action's file is missing
        return cache.buildModelDataSetCSprite(100,
                                              {{1, {"10001.csprite"}, {1, 4, 5, 8}, 0.1f},
                                               {6, {"10001.csprite"}, {9, 10, 1, 2}, 0.25f},
                                               {10, {"missing.csprite"}, {1, 3, 1, 3}, 0.1f}},
                                              3);
    }
    Call<void()> note(const std::string& text) {
        return [this, text] { log += text + " "; };
    }
    std::string shown() const { return sprite->picture().frame() ? sprite->picture().frame().name() : ""; }

    TempFolder folder;
    engine::Files files{folder / "user"};
    engine::Textures textures{files, nullptr};
    engine::Frames frames{files, textures};
    FrameAnimationDataCache cache{frames};
    engine::Director director;
    Ref<engine::Node> scene = make<engine::Node>();
    Ref<FrameAnimationSprite> sprite = make<FrameAnimationSprite>();
    std::string log;
    Scope scope;
};

}  // namespace

TEST_F(Playing, StartsWhenItsFilesAreLoaded) {
    auto set = model();
    // Four frames, 1 to 3 and the 1 before them in time, are not counted here: the length follows
    // from the frame range alone.
    EXPECT_FLOAT_EQ(set->getAnimationData(10)->getDurationTime(), 0.4f) << "known before any file is there";
    set->addLoadedCallback(scope, note("loaded"));
    sprite->switchTo(set, 10);
    sprite->playAnimationInSet(61, Loop::no, note("end"));
    // Nothing is loaded yet, so these 5 s must not count as playing time.
    director.advance(5);
    EXPECT_EQ(log + shown(), "");
    textures.finish();
    EXPECT_EQ(log, "loaded ");
    director.advance(0.1f);
    EXPECT_EQ(shown(), "f1");
    EXPECT_EQ(sprite->getContentSize(), (Size{20, 40}));
    // 0.1 + 0.2 = 0.3 s is past the first frame's 0.25 s. The next step reaches 0.6 s, past the
    // end at 0.5 s, and the second after it must not call back again.
    director.advance(0.2f);
    EXPECT_EQ(shown(), "f2");
    director.advance(0.3f);
    director.advance(1);
    EXPECT_EQ(log, "loaded end ") << "once";
    EXPECT_EQ(shown(), "f2");
}

TEST_F(Playing, AFigureThatDoesNotPlayShowsItsFirstPictureOnceLoaded) {
    // Number 11 is the standing action in its second direction, frames 5 to 8, so its first
    // picture is f5.
    sprite->switchTo(model(), 11);
    textures.finish();
    director.advance(1);
    EXPECT_EQ(shown(), "f5");
}

TEST_F(Playing, ALayerOfAFigureEndsOnTimeEvenIfItsPictureComesLate) {
    sprite->setPlaysWhileLoading(true);
    sprite->switchTo(model(), 10);
    sprite->playAnimationInSet(60, Loop::no, note("end"));
    // Two frames of 0.25 s end at 0.5 s. The time runs without a picture here, so the callback
    // comes although nothing is shown; once loaded, the last frame appears.
    director.advance(0.6f);
    EXPECT_EQ(log + shown(), "end ");
    textures.finish();
    director.advance(0.01f);
    EXPECT_EQ(log + shown(), "end f10");
}

TEST_F(Playing, AHighlightAddsTheColourAsLight) {
    sprite->switchTo(model(), 10);
    textures.finish();
    director.advance(1);
    sprite->setPosition(100, 100);
    sprite->setEffect(engine::Effect::highlight);
    sprite->setColor({255, 0, 0});
    engine::Renderer renderer;
    renderer.begin({1280, 720});
    director.draw(renderer);
    renderer.end();
    // The first vertex belongs to the picture, which keeps its own colour, and the last to the
    // highlight drawn over it.
    Color below = renderer.drawn().vertices.front().color, over = renderer.drawn().vertices.back().color;
    EXPECT_EQ(below, Color::WHITE);
    EXPECT_GT(over.r, 100);
    EXPECT_EQ(over.g + over.b + over.a, 0) << "covers nothing";
}

TEST_F(Playing, CallbacksComeAfterTheCallAndTheLastPictureStays) {
    auto set = model();
    // Asks for the missing file beforehand, so that its failure is already known when animation
    // 100 is played below.
    set->getAnimationData(100)->getLoader()->load();
    textures.finish();
    sprite->switchTo(set, 10);
    sprite->playAnimationInSet(60, Loop::no, note("replaced"));
    // A new play replaces the one before it and drops its callback; stopping drops this one too.
    // Hence the log stays empty.
    sprite->playAnimationInSet(60, Loop::no, note("stopped"));
    sprite->stopAnimation();
    director.advance(1);
    EXPECT_EQ(log, "");

    sprite->playAnimationInSet(100, Loop::no, note("missing file"));
    EXPECT_EQ(log, "") << "never inside the call";
    director.advance(0.01f);
    // There is no action 99. Such a play still reports its end, so whoever waits for the callback
    // isn't stuck.
    sprite->playAnimationInSet(990, Loop::no, note("missing action"));
    director.advance(0.01f);
    EXPECT_EQ(log, "missing file missing action ");

    // The callback starts another play on the same sprite, so ending the old play must not clear
    // the new one.
    sprite->playAnimationInSet(60, Loop::no, [&] { sprite->playAnimationInSet(11, Loop::yes); });
    director.advance(0.6f);
    EXPECT_EQ(shown(), "f5") << "a play that begins as another ends";
    // Two rounds of 4 × 0.1 s take 0.8 s, so 0.9 s falls on the second of frames 5 to 8.
    director.advance(0.9f);
    EXPECT_EQ(shown(), "f6") << "repeats";
    sprite->playAnimationInSet(991, Loop::yes);
    director.advance(0.3f);
    EXPECT_EQ(shown(), "f6") << "keeps the last picture";
    // With no last picture to keep, the unknown action 99 falls back on standing in the same
    // direction, which begins with f5.
    sprite->clearAnimations();
    sprite->switchTo(set, 991);
    sprite->playAnimationInSet(991, Loop::yes);
    EXPECT_EQ(shown(), "f5") << "stands, having none";
}

TEST_F(Playing, APausedPlayWaitsAndEndsLater) {
    auto data = cache.getDataCSprite(7, 1, 10, {"10001.csprite"}, 3);
    textures.clearQueue(3);
    sprite->switchTo(data);
    sprite->playAnimation(Loop::no, note("end"));
    director.advance(0.1f);
    textures.finish();
    // The box is measured from the middle of the figure: 2 - 20 / 2 = -8 and 0 - 40 / 2 = -20.
    EXPECT_EQ(data->getBoundingBox(), (Rect{-8, -20, 1, 4}));
    director.advance(0.5f);
    std::string half = shown();
    sprite->pauseAnimation();
    director.advance(100);
    EXPECT_EQ(shown(), half);
    EXPECT_EQ(log, "");
    sprite->resumeAnimation();
    // The play ends after 0.5 s before the pause and at most 0.6 s after it; the 100 s between
    // don't count.
    director.advance(0.6f);
    EXPECT_EQ(log, "end ");
}

TEST_F(Playing, UnusedAnimationsAreRemoved) {
    sprite->switchTo(model(), 10);
    // Sets 5 and 6 differ only in this mark, and no sprite uses either, so the mark alone decides
    // which one survives.
    cache.getDataSetCSprite(5, {"10001.csprite"}, {1, 2}, 0.1f, 3)->setReservedForRemove(true);
    cache.getDataSetCSprite(6, {"10001.csprite"}, {1, 2}, 0.1f, 3);
    cache.removeUnusedAnimationDatas();
    EXPECT_TRUE(cache.getModelDataSet(100));
    EXPECT_TRUE(cache.getDataSetCSprite(5));
    EXPECT_FALSE(cache.getDataSetCSprite(6));
    textures.finish();
    EXPECT_GT(textures.bytes(), 0u);
    cache.removeModelDataSet(100);
    cache.removeDataSetCSprite(5);
    sprite->clearAnimations();
    // The bytes are counted once the model, set 5 and the sprite have all let go of the picture.
    endFrame();
    EXPECT_EQ(textures.bytes(), 0u);
}

TEST_F(Playing, AFigureKeepsItsPictureWhileAFreedOneIsLoadedAgain) {
    // A copy under another name gives the attack a texture of its own, so one can be freed while
    // the other is shown.
    engine::writeFile(folder / "10006.csprite", files.read("10001.csprite"));
    auto set = cache.buildModelDataSetCSprite(
        100, {{1, {"10001.csprite"}, {1, 4}, 0.1f}, {6, {"10006.csprite"}, {5, 8}, 0.1f}}, 3);
    textures.finish();
    EXPECT_EQ(textures.bytes(), 400u) << "nobody has attacked yet";
    sprite->switchTo(set, 10);
    sprite->playAnimationInSet(60, Loop::yes);
    director.advance(0.01f);
    textures.finish();
    director.advance(0.01f);
    EXPECT_EQ(shown(), "f5");
    // Nothing may be kept beyond what is in use: the attack's 400 bytes stay as the sprite shows
    // them, and the standing picture is freed.
    textures.setMaxBytes(0);
    EXPECT_EQ(textures.bytes(), 400u);
    // The standing picture has to be loaded again, so f5 stays until it is there.
    sprite->playAnimationInSet(10, Loop::yes);
    director.advance(0.01f);
    EXPECT_EQ(shown(), "f5") << "no gap";
    EXPECT_TRUE(sprite->picture().ready());
    textures.finish();
    director.advance(0.01f);
    EXPECT_EQ(shown().substr(0, 1), "f");
    EXPECT_NE(shown(), "f5");
}
