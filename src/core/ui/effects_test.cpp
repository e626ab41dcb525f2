/*
 * Tests effects, from creation by id to their end, with a small table in place of the real one.
 * The rows cover an effect that is at hand, one in a pack with a placeholder, one in a pack
 * without, and one with directions. Callbacks append to `log`, which isn't emptied within a test,
 * so later checks contain the earlier words. Time passes only through game.run(), and
 * textures().finish() ends the loading, so nothing depends on real delays.
 */
#include "core/managers/ExtPacks.h"
#include "core/scene/MainScene.h"
#include "core/ui/EffectManager.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"
#include "platform/formats/Tables.h"
#include "tests/TestClient.h"

namespace {

// `alone` is in a pack, too, but has no placeholder. `slash` has five directions.
constexpr int whole = 30021, inPack = 30022, alone = 99998, slash = 30001;

struct EffectTest : testing::Test {
    TestClient game;
    std::string log;

    EffectTest() {
        game.readTablesAnew();
        // Holds the former function by value; a call through game.client.tables.read would reach
        // this lambda again and never end.
        auto read = game.client.tables.read;
        game.client.tables.read = [read](const std::string& path) {
            if (path != "config/effect.table") return read(path);
            return packed(TableRecord{
                {"id", "dirtype", "totalFrame", "delay", "scalex", "scaley", "offsetX", "offsetY", "ext", "replaceId"},
                {{"30021", "0", "10", "0.1", "2", "0", "", "", "", "0"},
                 {"30022", "0", "10", "0.1", "", "", "", "", "ext2", "30001"},
                 {"99998", "0", "10", "0.1", "", "", "", "", "ext2", "0"},
                 {"30001", "1", "6", "0.1", "", "", "", "", "", "0"}}});
        };
        stage().replaceScene(make<MainScene>());
    }
    // An effect has to be on the stage with its textures loaded, and one short step has to pass,
    // before its pictures can be checked.
    Ref<EffectAnimation> shown(Ref<EffectAnimation> effect) {
        mainScene().uiLayer().addChild(effect);
        textures().finish();
        game.run(0.05);
        return effect;
    }
    Call<void()> note(const char* what) {
        return [this, what] { log += what; };
    }
};

}

TEST_F(EffectTest, PlaysOnceAndScalesItsPictures) {
    auto effect = shown(EffectManager::createEffectById("burst", whole, ResourceLoader::PRIORITY_UI,
                                                        {.onLoaded = [this](EffectAnimation&) { log += "loaded "; }}));
    const engine::Frame& frame = effect->sprite().picture().frame();
    ASSERT_TRUE(frame);
    // The table gives a scalex of 2 and a scaley of 0. The height stays as it is, so 0 counts as
    // not scaled.
    EXPECT_EQ(effect->getContentSize(), (Size{frame.size().width * 2, frame.size().height}));
    effect->playAnimation(Loop::no, note("end "));
    game.run(0.9);
    EXPECT_EQ(log, "loaded ");
    game.run(0.2);
    EXPECT_EQ(log, "loaded end ");
    // Ten frames have nine intervals between them. The delay is held as a float, hence the cast:
    // 0.1 as a double would differ slightly.
    EXPECT_DOUBLE_EQ(EffectManager::getEffectDuration(whole), 9 * double(0.1f));
}

TEST_F(EffectTest, APlaceholderIsShownUntilThePackArrives) {
    bool here = false;
    extPacks().hasExt = [&](const std::string&) { return here; };
    config().IsExt = false;
    // Without IsExt the effect keeps its own id, even though its pack isn't there. With it, the id
    // from replaceId takes its place.
    EXPECT_EQ(EffectManager::getReplaceId(inPack), inPack);
    config().IsExt = true;
    EffectCallbacks callbacks{.resDownLoadCallback = [this](EffectAnimation&) { log += "real "; }};
    auto effect = shown(EffectManager::createEffectById("glow", inPack, ResourceLoader::PRIORITY_UI, callbacks));
    EXPECT_EQ(effect->effectId(), slash);
    effect->playAnimation(7, Loop::yes);  // to the left: the picture for the right, mirrored
    EXPECT_TRUE(effect->sprite().isFlipX());

    here = true;
    // The effect waits for ext2, so the arrival of ext1 changes nothing. The second message for
    // ext2 must not call the callback again, which is why "real " appears once.
    eventBus().dispatch(Event::ExtReady{"ext1"});
    EXPECT_EQ(effect->effectId(), slash);
    eventBus().dispatch(Event::ExtReady{"ext2"});
    eventBus().dispatch(Event::ExtReady{"ext2"});
    EXPECT_EQ(effect->effectId(), inPack);
    EXPECT_EQ(log, "real ");
    EXPECT_TRUE(effect->sprite().isPlaying());
    // The real effect has no directions, so the mirroring of the placeholder must not stay behind.
    EXPECT_FALSE(effect->sprite().isFlipX());
}

TEST_F(EffectTest, WithoutAPlaceholderItAppearsWhenThePackArrives) {
    bool here = false;
    extPacks().hasExt = [&](const std::string&) { return here; };
    config().IsExt = true;
    auto effect = shown(EffectManager::createEffectById("glow", alone));
    // Asked to play while there are no frames yet; the request must be remembered until the pack
    // arrives.
    effect->playAnimation(Loop::yes);
    EXPECT_FALSE(effect->getAnimationData().getFrame(0));

    here = true;
    std::string anyEffect = engine::readFile(contentFolder() + ("/" + EffectManager::getEffectRes(whole)));
    // Puts a copy of another effect's file where the pack would have unpacked its own. It must be
    // there before the arrival is announced, since the effect loads it then.
    engine::writeFile(files().writablePath() + "package/" + EffectManager::getEffectRes(alone), anyEffect);
    notifyPackArrived("ext2");
    textures().finish();
    game.run(0.05);
    EXPECT_TRUE(effect->getAnimationData().getFrame(0));
    EXPECT_TRUE(effect->sprite().isPlaying());
}

TEST_F(EffectTest, ASecondLayerPlaysAtItsOffset) {
    auto effect = shown(EffectManager::createEffectMirrorById("wing", whole, slash, {20, 10}));
    auto layer = effect->getChild<EffectAnimation>("added");
    ASSERT_TRUE(layer);
    // The offset counts from the middle of the first effect, not from its corner.
    EXPECT_EQ(layer->getPosition(), effect->innerPoint(0.5f, 0.5f) + Vec2(20, 10));
    // Starting and stopping the first effect must carry over to the layer.
    effect->playAnimation(Loop::yes);
    EXPECT_TRUE(layer->sprite().isPlaying());
    effect->stopAnimation();
    EXPECT_FALSE(layer->sprite().isPlaying());
    EXPECT_THROW(EffectManager::createEffectMirrorById("wing", 0, slash), Error);
}

TEST_F(EffectTest, PreloadingReportsItsEndAndSoDoesAMissingAnimation) {
    EXPECT_FALSE(EffectManager::isEffectResHasLoad(whole));
    EffectManager::loadEffectRes(whole, note("in "), true);
    // Loaded as soon as the call returns, so the next request for the same effect can report at
    // once.
    EXPECT_TRUE(EffectManager::isEffectResHasLoad(whole));
    EffectManager::loadEffectRes(whole, note("at once "));
    EXPECT_EQ(log, "in at once ");
    // This id isn't in the table. The end is reported all the same, so code that waits for it
    // isn't stuck.
    auto none = shown(EffectManager::createEffectById("none", 99999));
    none->playAnimation(Loop::no, note("end"));
    game.run(0.1);
    EXPECT_EQ(log, "in at once end");
}
