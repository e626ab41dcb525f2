/*
 * Paints small drawings from text and checks single pixels, which are 0xAARRGGBB, or 0 where
 * nothing was painted. drawingOf() puts a test's strokes behind a fixed bone and piece and reads
 * them through a Work without files. Parts that begin at x -20 shift the columns: column 12 shows
 * x -8.
 */
#include "content/drawings/Drawing.h"

#include <gtest/gtest.h>

using namespace content;
using namespace content::drawings;

static Drawing drawingOf(const std::string& strokes) {
    struct OneText : Work {
        std::string text;
        std::string read(const std::string& file) override {
            // Any other file is a blue square from 0,0 to 4,4, which is what `row square` draws.
            return file == "a.drawing" ? text : "flat #0000ff 0,0! 4,0! 4,4! 0,4!";
        }
        std::string readResult(const std::string&) override { return {}; }
        void write(const std::string&, std::string_view) override {}
        void watch(const std::string&) override {}
        void note(const std::string&) override {}
    } work;
    work.text = "bone all 0,0\npiece all\n" + strokes;
    return readDrawing(work, "a.drawing");
}

TEST(Drawings, MarksOnAShapeEndAtItsEdge) {
    const Drawing drawing = drawingOf("flat #ff0000 mirrored 0,0! 10,0! 10,20! 0,20!\non #0000ff -20,15,6 20,15,6");
    const Image image = paintStill(drawing, {.part = {-20, 0, 40, 20}});
    EXPECT_EQ(image.row(5)[12], 0xffff0000);  // the mirrored half
    EXPECT_EQ(image.row(15)[12], 0xff0000ff);
    // The mark runs on to x -20, but the shape ends at x -10, and column 5 shows x -15.
    EXPECT_EQ(image.row(15)[5], 0u);
}

TEST(Drawings, MarksLieOnBothStrokesOfAPair) {
    const Drawing drawing = drawingOf("pair flat #ff0000 5,0! 15,0! 15,20! 5,20!\npair on #0000ff 0,5,4 18,5,4\n"
                                      "on #0000ff -18,15,4 18,15,4");
    const Image image = paintStill(drawing, {.part = {-20, 0, 40, 20}});
    for (int x : {10, 30}) {
        EXPECT_EQ(image.row(1)[x], 0xffff0000) << x;
        EXPECT_EQ(image.row(5)[x], 0xff0000ff) << x;
        EXPECT_EQ(image.row(15)[x], 0xff0000ff) << x;
    }
    // Column 20 shows x 0, in the gap between the two strokes, which cover 5 to 15 and -15 to -5.
    EXPECT_EQ(image.row(5)[20], 0u);
}

TEST(Drawings, ErrorsNameTheLine) {
    for (const char* line : {"flat silk 0,0 1,1 2,0", "flat #12 0,0 1,1 2,0", "flat #123456 0,0 1, 2,0",
                             "flat #123456 0,0 1,1", "piece arm", "smudge #123456", "repaint slik #123456"}) {
        try {
            drawingOf(line);
            ADD_FAILURE() << line;
        } catch (const SourceError& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("a.drawing:3:")) << error.what();
        }
    }
}

TEST(Drawings, APlaceAppliesToLaterStrokesAndMirrorsWithinItself) {
    // A square at the right of 0,0. A quarter turn puts it below, and its mirror image above.
    const Drawing drawing = drawingOf("place 20,20 turn 90\npair flat #ff0000 0,-5! 10,-5! 10,5! 0,5!\n"
                                      "place 0,0\nflat #0000ff 0,0! 4,0! 4,4! 0,4!");
    const Image image = paintStill(drawing, {.part = {0, 0, 40, 40}});
    EXPECT_EQ(image.row(25)[20], 0xffff0000);
    EXPECT_EQ(image.row(15)[20], 0xffff0000);
    EXPECT_EQ(image.row(20)[32], 0u);
    EXPECT_EQ(image.row(2)[2], 0xff0000ff);
}

TEST(Drawings, ARowCanBeMirrored) {
    const Image image = paintStill(drawingOf("row square 2 10,0 20,0 flip"), {.part = {0, 0, 40, 40}});
    // Flipped squares reach left from 10 and 20, to 6 and 16, so column 12 stays empty.
    EXPECT_EQ(image.row(2)[8], 0xff0000ff);
    EXPECT_EQ(image.row(2)[12], 0u);
}
