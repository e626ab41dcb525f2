/*
 * Checks how textures, pictures and sprite frames are loaded, reported, kept and freed. The
 * fixture fills a temporary folder with small PNG files and makes it a search path. A test then
 * asks the Textures object for files, hangs callbacks on them and calls finish(), which brings the
 * outstanding callbacks in. Most callbacks append to one shared log, so a single string shows
 * which of them ran. What stays in memory is checked through the byte count, at four bytes a
 * pixel.
 */
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"
#include "platform/engine/Picture.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

#include <mutex>

using namespace engine;

namespace {

std::string png(int width, int height) {
    return writePng({width, height, 4, std::vector<std::uint8_t>(std::size_t(width * height * 4), 255)});
}

struct Loading : testing::Test {
    // The file is cut to 60 bytes: the signature and size header of a PNG take the first 33, so
    // the size can still be read while the pixels are incomplete.
    Loading() {
        write("a.png", png(4, 2));
        write("b.png", png(3, 3));
        write("short.png", png(64, 64).substr(0, 60));
        files.addSearchPath(folder.path);
    }
    void write(const std::string& name, const std::string& content) { writeFile(folder / name, content); }
    Call<void(Texture&)> note(const std::string& text) {
        // "+" marks a texture that is ready, "-" one that ended without its picture.
        return [this, text](Texture& texture) { log += text + (texture.ready() ? "+ " : "- "); };
    }
    // Members are destroyed from the last to the first, so textures goes before the scope, log,
    // files, folder and gate that it or its jobs use. Keep this order.
    std::mutex gate;
    TempFolder folder;
    Files files{folder / "user"};
    std::string log;
    Scope scope;
    Textures textures{files, nullptr};
};

}  // namespace

TEST_F(Loading, AFileIsLoadedOnceForAllWhoShowIt) {
    Ref<Texture> a = textures.load("a.png", 2), again = textures.load("a.png", 1);
    EXPECT_EQ(a, again);
    EXPECT_EQ(a->state(), LoadState::loading);
    a->whenLoaded(scope, note("first"));
    // Both names refer to one texture, so this callback joins the first one's list and they run in
    // the order of these calls.
    again->whenLoaded(scope, note("second"));
    Scope gone;
    a->whenLoaded(gone, note("gone"));
    // Ending the scope drops its callback, so "gone" must be absent from the log below.
    gone.end();
    EXPECT_EQ(log, "") << "whenLoaded() has called back before it returned";
    textures.finish();
    EXPECT_EQ(log, "first+ second+ ");
    EXPECT_EQ(a->width(), 4);
    // 4 x 2 pixels of 4 bytes.
    EXPECT_EQ(textures.bytes(), 32u);
    // Once the texture is loaded, the callback runs within this call and needs no finish().
    a->whenLoaded(scope, note("late"));
    EXPECT_EQ(log, "first+ second+ late+ ");

    // Both references have to go, as either would keep the texture alive.
    a = again = nullptr;
    EXPECT_EQ(textures.bytes(), 0u) << "nobody shows it";
    EXPECT_EQ(textures.get("a.png")->state(), LoadState::none);

    EXPECT_EQ(textures.sizeOf("b.png"), (Size{3, 3}));
    EXPECT_EQ(textures.sizeOf("missing.png").width, placeholderSize);
    EXPECT_EQ(textures.bytes(), 0u) << "sizes take no pixels";
}

TEST_F(Loading, AFailedLoadEndsWithAPlaceholder) {
    write("huge.png", png(1, maxImageSide + 1));
    write("text.jpg", "not a picture");
    // The length is given because the text contains a zero byte, at which a string made from the
    // bare literal would end.
    write("cut.jpg", std::string("\xff\xd8\xff\xe0\0\x10JFIF", 10));
    write("wrong.csprite", "VKF1");
    std::vector<Ref<Texture>> held;
    // finish() runs within the loop, so the log follows the order of the names. The failed
    // textures are held to the end, so the last check shows that a failure that is still
    // referenced doesn't prevent another try.
    for (const char* name : {"missing.png", "short.png", "huge.png", "text.jpg", "cut.jpg", "wrong.csprite"}) {
        held.push_back(textures.load(name, 0));
        held.back()->whenLoaded(scope, note(name));
        textures.finish();
        EXPECT_EQ(held.back()->width(), placeholderSize);
    }
    EXPECT_EQ(log, "missing.png- short.png- huge.png- text.jpg- cut.jpg- wrong.csprite- ");
    write("missing.png", png(1, 1));
    EXPECT_TRUE(textures.loadNow("missing.png")->ready()) << "it came in by a download";
}

TEST_F(Loading, ALoadTakenOffTheQueueBeginsAgainWhenShown) {
    gate.lock();
    // These jobs wait for the gate that the test holds. Lower numbers are more urgent, so they go
    // ahead of the loads, which stay queued until the gate opens.
    for (int i = 0; i < 2; ++i) textures.run(scope, -9, [this] { std::lock_guard wait(gate); }, {});
    Ref<Texture> a = textures.load("a.png", 3), b = textures.load("b.png", 3);
    a->whenLoaded(scope, note("a"));
    b->whenLoaded(scope, note("b"));
    textures.run(scope, 3, [] {}, [&] { log += "work "; });
    textures.load("b.png", 1);  // more urgent by now
    // This takes off a.png and the work, both at 3. b.png stays, as it has moved up to 1.
    textures.clearQueue(3);
    EXPECT_EQ(a->state(), LoadState::none);
    // The gate must open before finish(), which would otherwise wait for jobs that can't end.
    gate.unlock();
    textures.finish();
    EXPECT_EQ(log, "b+ ");
    Picture picture;
    // The callback hung on the texture before it left the queue is still there: "a+" appears after
    // this second load.
    picture.show(a);
    Renderer renderer;
    renderer.begin({100, 100});
    picture.draw(renderer, {}, {10, 10});  // drawing a picture loads it again
    renderer.end();
    textures.finish();
    EXPECT_EQ(log, "b+ a+ ");
}

TEST_F(Loading, WorkEndsWithItsCallbackUnlessItsOwnerIsGone) {
    Scope gone;
    int result = 0;
    textures.run(scope, 0, [&] { result = 7; }, [&] { log += std::to_string(result); });
    textures.run(gone, 0, [] {}, [&] { log += "gone"; });
    gone.end();
    // Work that throws still ends with its callback.
    textures.run(scope, 0, [] { fail("an error on purpose"); }, [&] { log += "!"; });
    textures.finish();
    // The two jobs may end in either order, so the log is sorted; "!" comes before "7".
    std::ranges::sort(log);
    EXPECT_EQ(log, "!7");
}

TEST_F(Loading, APictureIsHalvedUntilTheDeviceCanTakeIt) {
    // Five columns, two rows and two bytes a pixel. Neighbours are averaged, (10, 0) and (20, 4)
    // to (15, 2), and the odd fifth column is taken over as it is. Only the width is above 3, so
    // both rows stay.
    Pixels pixels{5, 2, 2, {10, 0, 20, 4, 100, 8, 100, 8, 7, 255, /* second row */ 30, 0, 40, 4, 100, 8, 100, 8, 9, 1}};
    shrink(pixels, 3);
    EXPECT_EQ(pixels.width, 3);
    EXPECT_EQ(pixels.height, 2);
    EXPECT_EQ(pixels.bytes, (std::vector<std::uint8_t>{15, 2, 100, 8, 7, 255, 35, 2, 100, 8, 9, 1}));
}

TEST_F(Loading, FramesComeFromTheIndexAndFromPackedFiles) {
    // The frame starts at pixel 1 of a sheet 4 wide and is 2 wide, which gives u = 0.25 and a
    // width of 0.5. The sheet's scale of 2 turns its 2 x 2 pixels into the 1 x 1 inked box; the
    // full size of 10 x 12 isn't divided.
    FrameRecord frame{"qk.img.a", 1, 0, 2, 2, {3, 4}, {10, 12}};
    SheetRecord sheet{"a.png", 4, 2, 2, {frame}};
    write("pictures.index", packed(PictureIndex{{sheet}}));
    sheet.image = "";
    write("one.csprite", packed(PackedSprite{sheet, png(4, 2)}));
    // From x = 1 a width of 9 reaches column 10 of a sheet that has 4, so the file must be
    // refused.
    sheet.frames[0].width = 9;
    write("outside.csprite", packed(PackedSprite{sheet, png(4, 2)}));

    Frames frames(files, textures);
    frames.loadIndex("pictures.index");
    Frame a = frames.find("qk.img.a.png");
    ASSERT_TRUE(a);
    EXPECT_EQ(a.size(), (Size{10, 12}));
    EXPECT_EQ(a.uv(), (Rect{0.25f, 0, 0.5f, 1}));
    EXPECT_EQ(a.inked(), (Rect{3, 4, 1, 1}));
    EXPECT_EQ(a.sheet->state(), LoadState::none) << "nobody has shown it";
    {
        // The only reference ends with this block, yet the bytes stay counted until the limit is
        // set to 0.
        Ref<Texture> shown = a.sheet->texture(0);
        textures.finish();
        EXPECT_TRUE(shown->ready());
    }
    EXPECT_EQ(textures.bytes(), 32u) << "the next window finds it there";
    textures.setMaxBytes(0);
    EXPECT_EQ(textures.bytes(), 0u);
    textures.setMaxBytes(Textures::usualMaxBytes);
    EXPECT_FALSE(frames.find("qk.img.b"));
    EXPECT_EQ(frames.frame("qk.img.b").size().width, placeholderSize);

    Ref<Sheet> one = frames.packed("one.csprite", 0), outside = frames.packed("outside.csprite", 0);
    EXPECT_EQ(one, frames.packed("one.csprite", 0));
    int ended = 0;
    one->whenLoaded(scope, 0, [&](Sheet& sheet) { ended += int(sheet.record().frames.size()); });
    outside->whenLoaded(scope, 0, [&](Sheet& sheet) { ended += 10 + int(sheet.record().frames.size()); });
    textures.finish();
    // The good sheet adds its 1 frame, the refused one 10 and no frames: its callback runs too,
    // with an empty record.
    EXPECT_EQ(ended, 11);
    EXPECT_EQ(outside->state(), LoadState::failed);
}

TEST_F(Loading, TheLongestUnusedSpareTextureIsFreedFirst) {
    for (const char* name : {"1.png", "2.png", "3.png", "4.png"}) write(name, png(10, 10));
    Spare spares[3];
    // The reference that loadNow() returns ends with this statement, so keep() has to take its own
    // hold before that.
    for (int i = 0; i < 3; ++i) spares[i].keep(textures.loadNow(std::to_string(i + 1) + ".png").get());
    Ref<Texture> shown = spares[0].get();
    EXPECT_EQ(textures.bytes(), 1200u) << "there is room";
    // Three textures of 400 bytes fill the limit exactly, so the fourth needs one of them to go.
    // The first is the oldest but is shown, and the second has just been used again, which leaves
    // the third.
    textures.setMaxBytes(1200);
    spares[1].keep(spares[1].get());  // used again
    Ref<Texture> more = textures.loadNow("4.png");
    EXPECT_EQ(spares[0].get(), shown.get());
    EXPECT_TRUE(spares[1].get());
    EXPECT_FALSE(spares[2].get());
    textures.setMaxBytes(0);
    EXPECT_EQ(textures.bytes(), 800u) << "what is shown stays";
    // The spare lets go, but the texture lives on through the reference in "shown".
    spares[0].keep(nullptr);
    EXPECT_EQ(shown->width(), 10);
    shown = nullptr;
    EXPECT_EQ(textures.bytes(), 400u);
}
