// Damaged files of most types, cut off or with wrong bytes: the client names them, or shows what it can, and continues.

#include "config/EffectRow.h"
#include "core/Layouts.h"
#include "core/game/MapUtil.h"
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "core/ui/Sprite.h"
#include "platform/engine/Files.h"
#include "tests/TestClient.h"

#include <random>

namespace {

void show(Ref<DisplayObject> node) {
    mainScene().uiLayer().addChild(node);
    // The second round finishes and draws what the first frame may have begun to load.
    for (int i = 0; i < 2; ++i) {
        textures().finish();
        client().frame(0.3);
        client().draw();
    }
}

void showPicture(const std::string& path) { show(Image::createWithFile("picture", path)); }

void showText(const char* font) {
    auto label = Label::createWithText("text", "九州 Aa 128560", 24);
    label->setFontName(font);
    label->enableStroke(Color::BLACK);
    show(label);
}

void playAnimation(const std::string& path) {
    auto played = create<FrameAnimation>("played", animations().getDataCSprite(1, 1, 6, {path}, 0));
    played->playAnimation(Loop::yes);
    show(played);
}

void showSkeleton(const std::string&) {
    auto charm = create<Spine>("charm", "ui/gallery/charm.json");
    charm->setAnimation(0, "fly", Loop::yes);
    show(charm);
}

// A content file and an action that makes the client read it. Some actions ignore the path,
// because they reach the file through an id or a name: the skeleton's two files, for example,
// share one action.
struct Kind {
    const char* file;
    void (*use)(const std::string& path);
};

const Kind kinds[] = {
    {"ui/gallery/tiger.png", showPicture},
    {"ui/qk/qkjpg/qk.jpg.rank01.jpg", showPicture},
    {"ui/pictures.index", [](const std::string& path) { frames().loadIndex(path), showText("fight"); }},
    {"ui/fonts/default.ttf", [](const std::string&) { showText(""); }},
    {"ui/fonts/fight.font", [](const std::string&) { showText("fight"); }},
    {"ui/gallery/GallerySkin", [](const std::string& path) { show(create<Panel>(loadLayout(path))); }},
    {"effect/30099/30099.csprite", playAnimation},
    {"map/101/101.m", [](const std::string&) { mapGround(101); }},
    {"config/effect.table", [](const std::string&) { conf::effect().find(30099); }},
    {"ui/gallery/charm.json", showSkeleton},
    {"ui/gallery/charm.atlas", showSkeleton}};

// Returns all that was printed or thrown.
std::string useDamaged(const Kind& kind, const std::string& bytes) {
    TestClient game;
    TempFolder update;
    engine::writeFile(update / kind.file, bytes);
    // The folder holds just the damaged file. As the first search path, it hides the good copy,
    // while the other files still come from the usual content.
    files().addFirstSearchPath(update.path);
    game.readTablesAnew();
    std::string thrown;
    testing::internal::CaptureStderr();
    try {
        kind.use(kind.file);
    } catch (const Error& error) {
        // The line break makes a thrown error count as one line, like a printed one, so the caller
        // can count both in the same way.
        thrown = error.what() + std::string("\n");
    }
    game.takeErrors();
    return testing::internal::GetCapturedStderr() + thrown;
}

class Damaged : public testing::TestWithParam<Kind> {};

}  // namespace

TEST_P(Damaged, ATruncatedFileIsReportedInOneLine) {
    std::string whole = engine::readFile(contentFolder() + std::string("/") + GetParam().file);
    // The file must be longer than 100 bytes, or nothing would be cut off.
    std::string output = useDamaged(GetParam(), whole.substr(0, 100));
    EXPECT_NE(output.find(GetParam().file), output.npos) << output;
    EXPECT_EQ(std::ranges::count(output, '\n'), 1) << output;
}

TEST_P(Damaged, WrongBytesCauseNoCrash) {
    const std::string whole = engine::readFile(contentFolder() + std::string("/") + GetParam().file);
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    std::mt19937 dice(7);
    for (int round = 0; round < 12; ++round) {
        std::string bytes = whole;
        // Every other round damages only the beginning, where the sizes are.
        std::size_t reach = round % 2 ? bytes.size() : std::min<std::size_t>(bytes.size(), 200);
        // Changes one to three bytes. Round 5 puts 3 random values anywhere in the file; round 4
        // puts 0x7f at 2 places in the first 200 bytes. The rounds with 0x7f are 0, 4 and 8, all
        // even, so this value lands only near the beginning.
        for (int i = 0; i <= round % 3; ++i) bytes[dice() % reach] = char(round % 4 ? dice() : 0x7f);
        // The output doesn't matter here. The test passes if the client returns, or throws an
        // Error, which useDamaged() catches.
        useDamaged(GetParam(), bytes);
    }
}

INSTANTIATE_TEST_SUITE_P(Files, Damaged, testing::ValuesIn(kinds));
