/*
 * Checks how texts of figures are read and posed, and that the built model files agree with the
 * frame table. Most tests hand a short text to `readFigure` through `Texts`, which keeps its files
 * in memory, and then look at a pose or at the message of the error. `errorOf` turns a whole
 * reading into one string, so that a case is a single comparison. The first test instead opens the
 * packed sprites of each model in the table.
 */
#include "config/FrameRow.h"
#include "content/figures/Figure.h"
#include "core/Platform.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"
#include "platform/formats/Pictures.h"
#include "tests/TestClient.h"

#include <map>

namespace {

struct Texts : content::Work {
    std::map<std::string, std::string> files;
    std::string read(const std::string& file) override {
        if (!files.contains(file)) throw content::SourceError(file, 0, "cannot be read");
        return files.at(file);
    }
    std::string readResult(const std::string&) override { return ""; }
    void write(const std::string&, std::string_view) override {}
    void watch(const std::string&) override {}
    void note(const std::string&) override {}
};

// The text is read as f/a.figure, beside a small file with the bone ground and the paint red.
// `checkPaints` runs on the finished figure, so errors of both steps come back; an empty answer
// means that the text was accepted.
std::string errorOf(const std::string& figure) {
    Texts texts;
    texts.files = {{"f/a.figure", figure}, {"f/bones", "bone ground - 0 0 0\npaint red #ff0000\n"}};
    try {
        checkPaints(content::figures::readFigure(texts, "f/a.figure"));
    } catch (const Error& error) {
        return error.what();
    }
    return "";
}

}

TEST(Figures, FilesHoldEveryActionInFiveDirections) {
    TestClient game;
    for (const FrameRow& row : conf::frame().rows()) {
        for (const FrameAction& action : row.frame) {
            static const std::map<std::string, std::string> numbers{
                {"stand", "01"},    {"move", "02"},       {"jump_1", "03"},    {"jump_2", "04"},   {"jump_3", "05"},
                {"attack_1", "06"}, {"attack_2", "07"},   {"attack_3", "08"},  {"attack_4", "09"}, {"dead", "10"},
                {"hit", "11"},      {"ride_stand", "12"}, {"ride_move", "13"}, {"attack_5", "14"}};
            // An action that isn't in `numbers` makes `at` throw, so a new action needs an entry
            // here. Model 1000's move is expected in model/1000/100002.csprite.
            std::string id = std::to_string(row.id),
                        file = "model/" + id + "/" + id + numbers.at(action.name) + ".csprite";
            auto sprite = unpacked<PackedSprite>(files().read(file), file);
            EXPECT_EQ(sprite.sheet.frames.size(), std::size_t(action.last(5))) << file;
            EXPECT_EQ(sprite.sheet.frames.back().name,
                      id + numbers.at(action.name) + "0" + std::to_string(action.last(5)) + ".png");
            // Written as "another model, or complete": the two player models must have all 14
            // actions, others may have fewer.
            EXPECT_TRUE((row.id != 1000 && row.id != 1100) || row.frame.size() == numbers.size())
                << "players do everything";
        }
    }
}

TEST(Figures, ASingleKeyHoldsForTheWholeLoop) {
    Texts texts;
    texts.files = {{"a", "bone ground - 0 0 0\naction stand 8 loop\nkey 5 ground 0 0 90\n"}};
    const content::figures::Figure figure = content::figures::readFigure(texts, "a");
    // These frames lie before, on and after the key at 5. A quarter turn about z brings the x axis
    // onto the y axis, so its y is 1 or -1; without the turn it would be 0.
    for (float frame : {0.f, 5.f, 7.f}) {
        const content::figures::Pose pose = poseAt(figure, figure.actions.at(0), frame);
        EXPECT_NEAR(std::abs(pose.at(0).turn.x.y), 1, 0.001) << frame;
    }
}

TEST(Figures, AnActionWithoutALoopBeginsAsTheFigureStands) {
    Texts texts;
    texts.files = {{"a", "bone ground - 0 0 0\naction hit 4\nkey 2 ground> 9 0 0\n"}};
    const content::figures::Figure figure = content::figures::readFigure(texts, "a");
    // Nothing is keyed at frame 0, so the bone must still be at 0 there. It reaches 9 at the key
    // and stays there in frame 3, after the last key.
    for (float frame : {0.f, 2.f, 3.f})
        EXPECT_NEAR(poseAt(figure, figure.actions.at(0), frame).at(0).at.x, frame > 0 ? 9 : 0, 0.001) << frame;
}

TEST(Figures, ErrorsNameTheLine) {
    EXPECT_EQ(errorOf("use bones\nball red ground 0 0 0 4 4 4\naction stand 2\nkey 0 ground 0 0 9\n"), "");
    EXPECT_EQ(errorOf("use bones\nball blue ground 0 0 0 4 4 4"), "f/a.figure:2: there is no paint blue");
    EXPECT_EQ(errorOf("use bones\ntube red ground 0 0 0 4"), "f/a.figure:2: a tube needs two places at least");
    EXPECT_EQ(errorOf("use bones\n\nkey 0 ground 0 0 9"), "f/a.figure:3: a key without an action");
    EXPECT_EQ(errorOf("use bones\naction stand 900"), "f/a.figure:2: an action has 1 to 60 frames");
    for (const char* bone : {"\"\"", ">"})
        EXPECT_EQ(errorOf("use bones\naction stand 2\nkey 0 " + std::string(bone) + " 0 0 9"),
                  "f/a.figure:3: expected a bone");
    EXPECT_EQ(errorOf("canvas 9000 9000"), "f/a.figure:1: no sensible canvas");
    EXPECT_EQ(errorOf("use bones\nball red ground 0 0 0 4 4 4 chim 1"),
              "f/a.figure:2: unknown word \"chim\"; here may stand: turn chin");
    // The line with `use` is named first, then the file that failed.
    EXPECT_EQ(errorOf("use bonse"), "f/a.figure:1: f/bonse: cannot be read");
    // A paint from a used file may be given another colour, but a misspelt one is an error instead
    // of a new paint.
    EXPECT_EQ(errorOf("use bones\npaint red #0000ff"), "");
    EXPECT_EQ(errorOf("use bones\npaint rde #0000ff"), "f/a.figure:2: no part has the paint rde");
    EXPECT_EQ(errorOf("use bones\nwithout hti"), "f/a.figure:2: there is no action hti");
    EXPECT_EQ(errorOf("use bones\ngoal ground 1 2 3"), "f/a.figure:2: ground is not the end of a limb");
    EXPECT_EQ(errorOf("use bones\nonly !rdie"), "f/a.figure:2: no action begins with rdie");
    EXPECT_EQ(errorOf("use a.figure"), "f/a.figure:1: f/a.figure uses itself");
    EXPECT_EQ(errorOf("use bones\nbone armR ground 0 0 0\nlimb armR elbowR handR ground 1 0 0 5 5 0 0 1"),
              "f/a.figure:3: armR is a bone, not a limb");
}

TEST(Figures, RowsHaveTwoEnds) {
    const std::string start = "use bones\nbone armR ground 4 0 0\nbone armL ground -4 0 0\nrow 3\n",
                      ball = "ball red armR 0 0 0 4 4 4\n";
    EXPECT_EQ(errorOf(start + ball + ball), "");
    EXPECT_EQ(errorOf(start + "pair " + ball + "pair " + ball), "");
    EXPECT_EQ(errorOf(start + ball + "row 3\n"), "f/a.figure:6: the last row has no end");
    // Here the text ends before the row does, so the message names the file without a line.
    EXPECT_EQ(errorOf(start + ball), "f/a.figure: the last row has no end");
    EXPECT_EQ(errorOf(start + ball + "pair " + ball), "f/a.figure:6: a row has two parts or two pairs");
    EXPECT_EQ(errorOf(start + "pair " + ball + ball), "f/a.figure:6: a row has two parts or two pairs");
}
