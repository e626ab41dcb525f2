/*
 * Checks skeleton figures: bones that carry each other, slots that show pictures, skins and
 * animations. The fixture writes a figure as JSON and its pictures as an atlas beside it. A test
 * runs the figure in a Director, advances the time, and has seen() draw a frame and turn the
 * vertices back into positions and picture numbers.
 */
#include "platform/base/Errors.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Director.h"
#include "platform/engine/DrawList.h"
#include "platform/engine/Files.h"
#include "platform/engine/Skeleton.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Places add up along the parents: the hand rests at 100 + 50 = 150. The ring's slot has no
// picture of its own, so it stays empty until the skin gives it one.
const char* arm = R"({
  "bones": [{"name": "root"}, {"name": "arm", "parent": "root", "place": {"x": 100}},
            {"name": "hand", "parent": "arm", "place": {"x": 50}}],
  "slots": [{"name": "glove", "bone": "hand", "picture": "open"}, {"name": "ring", "bone": "hand"}],
  "skins": [{"name": "golden", "pictures": [{"slot": "ring", "picture": "ring"}]}],
  "animations": [
    {"name": "raise", "duration": 2, "bones": [{"bone": "arm", "keys": [
        {"time": 0, "place": {}}, {"time": 2, "place": {"rotation": -90}}]}]},
    {"name": "grip", "duration": 1, "slots": [{"slot": "glove", "keys": [
        {"time": 0, "picture": "open"}, {"time": 0.5, "picture": "fist"}]}]}]
})";

struct Bones : testing::Test {
    Bones() {
        SheetRecord sheet{"", 3, 1, 1, {}};
        for (const char* name : {"open", "fist", "ring"}) {
            // Each picture is one pixel of the 3 x 1 sheet, and the number of frames so far is its
            // x: open 0, fist 1, ring 2.
            sheet.frames.push_back({name, int(sheet.frames.size()), 0, 1, 1, {}, {1, 1}});
        }
        std::string image = writePng({3, 1, 4, std::vector<std::uint8_t>(12, 255)});
        writeFile(folder / "arm.atlas", packed(PackedSprite{sheet, image}));
        writeFile(folder / "arm.json", arm);
        files.addSearchPath(folder.path);
    }
    struct Seen {
        int x, y, picture;
        bool operator==(const Seen&) const = default;
    };
    std::vector<Seen> seen(Director& director) {
        renderer.begin({1280, 720});
        director.draw(renderer);
        renderer.end();
        std::vector<Seen> all;
        const auto& vertices = renderer.drawn().vertices;
        for (std::size_t i = 0; i < vertices.size(); i += 4) {
            // Corners 0 and 2 lie opposite each other, so their mean is the middle, however the
            // picture is turned.
            Vec2 middle = (vertices[i].at + vertices[i + 2].at) / 2;
            float u = (vertices[i].uv.x + vertices[i + 2].uv.x) / 2;
            // The middle of a picture tells its number: the fist lies at u = 0.5, and 0.5 * 3 =
            // 1.5 is cut to 1.
            all.push_back({int(std::lround(middle.x)), int(std::lround(middle.y)), int(u * 3)});
        }
        return all;
    }

    TempFolder folder;
    Files files{folder / "user"};
    Textures textures{files, nullptr};
    Frames frames{files, textures};
    Renderer renderer;
};

}  // namespace

TEST_F(Bones, MoveWhatHangsOnThem) {
    auto figure = make<Skeleton>(files, frames, "arm.json");
    Director director;
    director.run(figure);
    // The pictures have to be loaded before the first frame is read.
    textures.finish();
    EXPECT_EQ(seen(director), (std::vector<Seen>{{150, 0, 0}}));

    figure->setAnimation(0, "raise", Loop::no);
    figure->setAnimation(1, "grip", Loop::yes);
    figure->setSkin("golden");
    // Halfway the arm has turned by -45 degrees, so the hand is at 100 + 50 * 0.707 = 135 and 35.
    // The grip lasts one second and loops, so it shows the open hand again.
    director.advance(1);
    EXPECT_EQ(seen(director)[0], (Seen{135, 35, 0})) << "halfway, and the grip begins again";
    director.advance(0.75f);
    // The raise is at 1.75 of 2 seconds. The grip has been through once already, but that doesn't
    // count as complete here.
    EXPECT_FALSE(figure->getState()->isComplete());
    EXPECT_EQ(seen(director)[0].picture, 1) << "a fist by now";
    // The raise stops at its last key, with the hand at 100, 50. The grip has run 6.75 seconds,
    // which is 0.75 into its loop and past the change to the fist at 0.5.
    director.advance(5);
    EXPECT_TRUE(figure->getState()->isComplete());
    EXPECT_EQ(seen(director), (std::vector<Seen>{{100, 50, 1}, {100, 50, 2}})) << "raised, and with its ring";
}

TEST_F(Bones, DamagedFilesAreNamed) {
    writeFile(folder / "loose.json", R"({"bones": [{"name": "a", "parent": "b"}], "slots": [], "animations": []})");
    // A bone whose parent doesn't exist, a file that isn't there, and one that isn't JSON: each
    // error must begin with the file's name.
    for (const char* name : {"loose.json", "missing.json", "arm.atlas"}) {
        try {
            make<Skeleton>(files, frames, name);
            // Reached only if the constructor has not thrown.
            ADD_FAILURE() << name;
        } catch (const Error& error) {
            EXPECT_TRUE(std::string_view(error.what()).starts_with(name)) << error.what();
        }
    }
}
