/*
 * Checks images, sprites, progress bars and effects by what is drawn, how large it is and what
 * stays in memory. Pictures are written as small files by the tests or taken from the package by
 * name. Loading is asynchronous unless asked otherwise, and loadAll finishes it, so a check before
 * that call sees the waiting state and one after it the result. Each test builds its widgets on
 * the fixture's layer or keeps them in a reference.
 */
#include "core/ui/EffectAnimation.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/Sprite.h"
#include "tests/OnStage.h"

using Pictures = OnStage;

// The six numbers after the underscore belong to the frame's name and tell how the picture is
// stretched.
static const std::string list6 = "sb_qk.list6_30,30,30,30,1,1";

TEST_F(Pictures, StatesChooseAmongTheEntries) {
    std::vector<StateSkin> entries{{.img = "check"}, {.img = "check.on", .x = 2, .y = -2}, {.status = "over"}};
    auto image = put<Image>(leaf("image", "Image", {100, 100, 32, 32}, entries));
    // "began" picks the second entry, and that entry's offset moves the image from (100, 100) to
    // (102, 98).
    image->setState("began");  // entries without a status are found by their position
    EXPECT_EQ(image->spriteFrameName(), "check.on");
    EXPECT_EQ(image->getPosition(), (Vec2{102, 98}));
    image->setState("over");
    // The entry for "over" names no picture, so the image shows nothing instead of keeping the
    // last one.
    EXPECT_TRUE(drawn().empty());
    // An unknown state falls back to the first entry, without an offset: the centre is 100 + 32 /
    // 2 = 116. With named entries, as in the panel below, it is refused.
    EXPECT_TRUE(image->setImageState("foo"));
    EXPECT_EQ(drawnBox().centre(), (Vec2{116, 116}));

    entries = {{.status = "normal", .img = list6}, {.status = "down"}};
    auto panel = put<Image9>(leaf("panel", "Image9", {100, 100, 200, 80}, entries));
    EXPECT_FALSE(panel->setImageState("foo"));
    panel->setState("began");  // without a picture for "down", the panel is enlarged
    EXPECT_EQ(panel->spriteFrameName(), list6);
    // The panel grows by 5 percent around its centre, from 200 to 210, and "out" takes that back.
    EXPECT_NEAR(panel->getBoundingBox().width, 210, 0.01);
    EXPECT_NEAR(panel->getBoundingBox().centre().x, 200, 0.01);
    panel->setState("out");
    EXPECT_NEAR(panel->getBoundingBox().maxX(), 300, 0.01);
}

TEST_F(Pictures, InsetsAreReadFromTheFramesName) {
    // The fourth number comes first in the slices, then the third, then the last two.
    EXPECT_EQ(Image9::slicesOf("sb_qk.bg05_80,230,168,300,2,3"), (engine::Slices{300, 168, 2, 3}));
    // A name counts only with exactly six numbers, none of them negative. Others are plain frame
    // names.
    for (const char* none : {"qk.bg05", "x_", "x_1,2,3,4,5", "x_1,2,3,4,5,6,7", "x_1,2,3,4,5,-6"}) {
        EXPECT_FALSE(Image9::getImage9Argument(none)) << none;
    }
    auto made = Image9::createWithFrame("made", {}, {200, 200});
    made->setSpriteFrameByName(list6);
    EXPECT_EQ(made->picture().slices, (engine::Slices{30, 30, 1, 1}));
    // A stretched picture fills the size it was given and doesn't take over the frame's own.
    EXPECT_EQ(made->getContentSize(), (Size{200, 200}));
}

TEST_F(Pictures, ASpriteHasItsPicturesSizeUnlessOneIsSet) {
    auto sprite = Sprite::create("icon");
    sprite->setSpriteFrameByName("check");
    EXPECT_EQ(sprite->getContentSize(), frames().frame("check").size());
    sprite->setTexture(writePicture("wide.png", 60, 20));
    EXPECT_EQ(sprite->getContentSize(), (Size{60, 20}));
    sprite->setTexture("ui/camp/mo.png");  // a file of the package that isn't loaded yet
    // The size is known before the file is loaded, so a layout doesn't shift when the picture
    // arrives.
    EXPECT_EQ(sprite->getContentSize(), frames().frame("ui/camp/mo.png").size());
    // From here on the size is fixed, and the end of the loading must not overwrite it.
    sprite->setContentSize({10, 10});
    loadAll();
    EXPECT_EQ(sprite->getContentSize(), (Size{10, 10}));

    auto laidOut = put<Image>(leaf("image", "Image", {0, 0, 80, 80}, {{.img = "com.blanklocation"}}));
    EXPECT_TRUE(drawn().empty());
    laidOut->setSpriteFrameByName("check");
    // A size from the layout counts as set, so the frame doesn't change it.
    EXPECT_EQ(laidOut->getContentSize(), (Size{80, 80}));
}

TEST_F(Pictures, OnlyTheLastPictureIsShownAndReported) {
    std::string told, a = writePicture("a.png", 8, 8), b = writePicture("b.png", 16, 16);
    auto sprite = layer->add(Sprite::create("sprite", a, ResourceLoader::PRIORITY_UI, [&] { told += "first "; }));
    sprite->on<Event::TextureLoadEnd>([&](const auto& end) { told += end.textureUrl + " "; });
    // The last request wins, whatever order the files arrive in. The callback given at creation
    // belongs to the first picture and is dropped with it.
    for (const std::string& path : {b, a, b}) sprite->setTextureAsync(path);
    // A sprite cleared before its picture has arrived must not call back.
    Sprite::create("gone", a, ResourceLoader::PRIORITY_UI, [&] { told += "gone "; })->clear();
    loadAll();
    EXPECT_EQ(std::exchange(told, {}), "b.png ");
    EXPECT_EQ(sprite->getContentSize(), (Size{16, 16}));

    auto twin = layer->add(Sprite::create("twin", b, ResourceLoader::PRIORITY_UI, [&] { told += "twin "; }));
    auto sync = layer->add(Sprite::create("sync", a, true, ResourceLoader::PRIORITY_UI, [&] { told += "sync "; }));
    auto lost = layer->add(Sprite::create("lost", "no.png", ResourceLoader::PRIORITY_UI, [&] { told += "lost "; }));
    // Both files are in memory by now, so the textures are ready at once. The callback of "twin"
    // still waits for the loader, so callers never get it during creation.
    EXPECT_TRUE(twin->getTexture()->ready() && sync->getTexture()->ready());
    EXPECT_EQ(told, "");
    loadAll();
    // A missing file is reported as well, or a caller waiting for it would hang. The sprite loaded
    // at once makes no call.
    EXPECT_EQ(told, "lost twin ");
}

TEST_F(Pictures, AFileStaysInMemoryWhileItIsShown) {
    std::string a = writePicture("a.png", 100, 100), b = writePicture("b.png", 10, 10);
    std::size_t before = textures().bytes();
    // Four bytes a pixel, so the result is a number of pixels. Loading is finished first, because
    // a waiting file takes up no memory yet.
    auto held = [&] { return loadAll(), (textures().bytes() - before) / 4; };
    auto image = Image::createWithFile("image", a);
    auto sprite = Sprite::create("sprite", a);
    // Two widgets show the same file of 100 by 100, and it is held once.
    EXPECT_EQ(held(), 10000u);
    image->setTextureAsync(b);
    // The sprite still shows the large file, so the small one is added to it: 10000 + 100.
    EXPECT_EQ(held(), 10100u);
    sprite->setSpriteFrameByName("com.blanklocation");
    EXPECT_EQ(held(), 100u);
    image->clear();  // although there is still a reference to it
    EXPECT_EQ(held(), 0u);
}

TEST_F(Pictures, ASpriteTakesChildrenAndTouches) {
    // Loaded at once, so the sprite has its size of 40 by 20 when the tap arrives.
    auto map = layer->add(Sprite::create("map", writePicture("map.png", 40, 20), true));
    map->setPosition(100, 100);
    map->addChild(Label::createWithText("name", "城", 12));
    std::optional<Vec2> touched;
    bindClickEvent(*map, [&](const TouchRecord& touch) { touched = map->convertToNodeSpace(touch.p); });
    hand.tap("130,115");
    // The sprite's origin is its lower left corner: 130 - 100 = 30 and 115 - 100 = 15.
    EXPECT_EQ(touched, (Vec2{30, 15}));

    auto corner = Sprite::createWithTexture("corner", map->getTexture(), Rect{10, 0, 20, 10});
    EXPECT_EQ(corner->getContentSize(), (Size{20, 10}));
}

TEST_F(Pictures, AContainersShaderAppliesToItsPresentChildren) {
    auto cell = put(node("cell", "Container", {0, 0, 400, 100},
                         {leaf("icon", "Image", {0, 0, 32, 32}, {{.img = "check"}}),
                          leaf("soldOut", "Image", {100, 0, 32, 32}, {{.img = "check"}}),
                          leaf("name", "Label", {200, 0, 60, 30}, {{.txt = "丹", .size = 20}})}));
    auto grays = [&] {
        std::string names;
        cell->eachChild([&](DisplayObject& child) { names += isGray(child) ? child.getName() + " " : ""; });
        return names;
    };
    cell->shader(Shader::SHADER_TYPE_GRAY);
    cell->add(Image::createWithFrame("later", "check"))->setPosition(300, 0);
    // The shader reaches the images but not the label, and not the image added afterwards.
    EXPECT_EQ(grays(), "icon soldOut ");
    cell->shader();
    EXPECT_EQ(grays(), "");
    cell->setEffect(Shader::SHADER_EFFECT_TYPE_GRAY);
    cell->getChild("soldOut")->setEffect();
    // The effect includes the label, and a child can be taken out of it again by itself.
    EXPECT_EQ(grays(), "icon name later ");

    cell->shader(Shader::SHADER_TYPE_RELIEF, {{"height", {5}}});
    // Values that are given are kept, and the missing width is filled in with 32, as wide as the
    // icon.
    EXPECT_EQ(cell->getChild("icon")->ownLook()->values, (Shader::Values{{"height", {5}}, {"width", {32}}}));
}

TEST_F(Pictures, BarsAndDialsShowTheirPercentage) {
    auto bar = put<Progress>(node("bar", "Progress", {100, 100, 200, 40}));
    bar->setTexture(writePicture("fill.png", 8, 8));
    struct {
        double percent;
        Vec2 midpoint, rate;
        Rect drawn;
    } bars[] = {
        {25, {0, 0}, {1, 0}, {100, 100, 50, 40}},   {25, {1, 0}, {1, 0}, {250, 100, 50, 40}},
        {25, {0, 1}, {0, 1}, {100, 130, 200, 10}},  {50, {0.5f, 0.5f}, {1, 0}, {150, 100, 100, 40}},
        {130, {0, 0}, {1, 0}, {100, 100, 200, 40}}, {std::nan(""), {0, 0}, {1, 0}, {}},
    };
    for (auto& each : bars) {
        // The midpoint is the place the bar grows from, and the rate tells in which direction. A
        // quarter of 200 is 50, so from the right edge the bar starts at 300 - 50 = 250.
        bar->setPercent(each.percent), bar->setMidpoint(each.midpoint), bar->setBarChangeRate(each.rate);
        EXPECT_EQ(drawnBox(), each.drawn) << each.percent;
    }
    // The bar overlaps the dial, so it has to go before drawnBox is used again.
    bar->clear();

    auto dial = put<Progress>(node("dial", "Progress", {100, 100, 40, 40}, {leaf("", "Image", {}, {{.status = "r"}})}));
    dial->setTexture("fill.png");
    dial->progressTo(1, 25);
    game.run(1.2);
    // A quarter of the dial is the upper left part of its box, 20 by 20.
    EXPECT_EQ(drawnBox(), (Rect{100, 120, 20, 20}));  // from the top, anticlockwise
}

TEST_F(Pictures, AnAnimationIsDrawnInItsBoxAndEndsOnce) {
    auto spark = layer->add(create<EffectAnimation>("spark", 30001, ResourceLoader::PRIORITY_UI, EffectCallbacks{}));
    spark->setPosition(300, 300);
    int ends = 0;
    // Started before its files are loaded, so the request has to be kept until they arrive.
    spark->playAnimation(Loop::no, [&] { ++ends; });
    loadAll();
    game.run(0.1);
    EXPECT_EQ(ends, 0);
    EXPECT_NEAR(spark->getBoundingBox().maxY(), drawnBox().maxY(), 1);
    game.run(3);
    // Three seconds are longer than the animation, and the callback must not come again after its
    // end.
    EXPECT_EQ(ends, 1);
}
