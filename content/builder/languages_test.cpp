#include "content/builder/Builder.h"

#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace content;
namespace fs = std::filesystem;

TEST(ContentLanguages, AMisspeltWordIsAnErrorWithItsLine) {
    const struct {
        const char *file, *text, *error;
    } cases[] = {
        {"content/a.drawing", "bone all 0,0 swya 3", ":1: does not understand \"swya 3\""},
        {"content/a.map", "id 7\nland medow", ":2: unknown word \"medow\""},
        {"content/effects/effects.txt", "effect a 9 9 4 4 2\nglow radios 3", ":2: unknown word \"radios\""},
        {"content/figures/models.txt", "7 hero wron", ":1: "},
        {"content/figures/models.txt", "\n7 hreo", ":2: content/figures/texts/hreo.figure: cannot be read"},
        {"content/effects/effects.txt", "effect a 9 9 4 4 2\ncolours #102030 #ffffff\nids 7\ndrawing fxo 1",
         ":4: content/drawings/texts/fxo.drawing: cannot be read"},
        {"content/a.sounds", "tap wide: strike wood 600\n     + strike wood 600 rign 2", ":2: unknown word \"rign\""},
        {"content/a.map", "id 7\nscene 7 here\nexit 8 there 9,9", ":3: there is no map 8"},
        {"content/a.map", "id 7\nscene 7 here\njump 9,9 9,9", ":3: a jump leads to another place"},
        {"content/a.map", "id 7\nsize 300 300\nflowers 90 90 -1 9,9", ":3: no flowers have the colour -1"},
        {"content/a.tune", "tempo 60\npart lead flute levle 3", ":2: unknown word \"levle\""},
        {"content/a.tune", "tempo 0", ":1: expected a number above 0"},
        {"content/a.tune", "form A\npart lead flute\n[A]\nlead 1 2 3 4 |\nlead 1 2 9 4 |", ":5: '9' is no note"},
        {"content/a.tune", "form A\npart lead flute\nhigh = 1' 9'\n[A]\nlead high", ":3: '9'' is no note"},
        {"content/a.fonts", "step 22 gloden 0", ":1: "},
        {"content/a.pictures", "folder ui/icon .png\n1 = sword jaed", ":2: "},
        {"content/a.pictures", "folder ui/icon .png\n1 button 120 56 prssed", ":2: "},
        {"content/a.pictures", "\na.b round a.c", ":2: no picture is called a.c"},
        {"content/a.layout", "screen ui/a/ASkin\n    colum 20x20", ":2: "},
        {"content/a.layout", "screen ui/a/ASkin\nscreen ui/a/ASkin", ":2: screen ui/a/ASkin again"},
        {"content/a.layout", "\ninclude content/b.layout", ":2: content/b.layout: cannot be read"},
    };
    const fs::path root = fs::temp_directory_path() / ("content-languages-" + std::to_string(getpid()));
    for (const auto& [file, text, error] : cases) {
        fs::remove_all(root);
        fs::create_directories((root / file).parent_path());
        fs::create_directories(root / "content/layout");
        std::ofstream(root / "content/layout/common.layout") << "color light=#f8ecd4\n";
        std::ofstream(root / file) << text;
        std::string told;
        for (const std::string& one :
             build(allKinds(), {.root = root, .package = root / "out", .parts = root / "parts"}).errors)
            told += one + "\n";
        EXPECT_THAT(told, testing::HasSubstr(std::string(file) + error));
    }
    fs::remove_all(root);
}

TEST(ContentLanguages, AFaultyLayoutLeavesTheEarlierOne) {
    const fs::path root = fs::temp_directory_path() / ("content-languages-" + std::to_string(getpid()));
    fs::create_directories(root / "content/layout");
    std::ofstream(root / "content/layout/common.layout") << "color light=#f8ecd4\n";
    std::set<std::string> results;
    for (const char* text : {"screen ui/a/ASkin 20x20", "screen ui/a/ASkin 30x30\n    colum 20x20"}) {
        std::ofstream(root / "content/a.layout") << text;
        build(allKinds(), {.root = root, .package = root / "out", .parts = root / "parts"});
        std::ifstream made(root / "out/ui/a/ASkin", std::ios::binary);
        results.emplace(std::istreambuf_iterator<char>(made), std::istreambuf_iterator<char>());
    }
    EXPECT_EQ(results.size(), 1u);
    EXPECT_FALSE(results.contains(""));
    fs::remove_all(root);
}
