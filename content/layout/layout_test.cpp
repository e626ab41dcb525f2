/*
 * Compiles small layout texts and compares the resulting nodes with places worked out by hand. The
 * fixture serves files from a map and pictures from a short table, while the lettering uses the
 * real font, so widths of texts are real. Tests of correct layouts mostly go through screen, which
 * also expects that there are no mistakes; tests with several files or with faults call compile
 * and look at mistakes themselves. Positions count from the lower left corner of the parent node.
 */
#include "content/layout/Layouts.h"
#include "content/shared/Font.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace content::layout;
using content::Mistakes;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Pictures with known sizes. Nothing is painted, since the tests look only at numbers and names.
struct FewPictures : Pictures {
    const Picture* find(const std::string& name) const override { return findIn(all, name); }
    void draw(cairo_t*, const std::string&, double, double, double, double, double) const override {}

    // After the width and height comes the shadow on each side, then the borders that aren't
    // stretched. The panel's shadow of 4 turns an image of 60x50 into a node of 68x58.
    std::map<std::string, Picture> all{{"panel", {"p.panel", 40, 40, 4, {10, 10, 10, 10}}},
                                       {"bar", {"p.bar", 40, 20, 0, {6, 0, 6, 0}}},
                                       {"button", {"p.button", 100, 56, 2, {20, 20, 20, 20}}},
                                       {"pressed", {"p.pressed", 100, 56, 5, {20, 20, 20, 20}}},
                                       {"tick", {"p.tick", 32, 32, 0, {}}}};
};

struct LayoutTest : testing::Test {
    // Reads a.layout out of the given files; an include of a file that isn't among them makes the
    // map throw. The shared vocabulary is empty, so a test must define the styles and macros it
    // uses.
    const std::deque<Screen>& compile(std::map<std::string, std::string> files) {
        auto read = [files](const std::string& file) { return files.at(file); };
        Vocabulary shared;
        // Emptied for each call, so that a test can compile many sources without seeing the
        // mistakes of the one before.
        mistakes = {};
        mistakes.attempt([&] { screens = readScreens("a.layout", {shared, pictures, lettering, read}, mistakes); });
        return screens;
    }
    // The lines in below need an indentation, or they would stand beside the screen and not in it.
    LayoutNode screen(const std::string& below, const std::string& size = "400x300") {
        compile({{"a.layout", "screen ui/a/AUISkin " + size + "\n" + below}});
        EXPECT_THAT(mistakes.all(), ElementsAre());
        return screens.at(0).layout();
    }
    // Follows a path of names from the children of node downwards, taking the first child that
    // fits at each step. The result refers into node, so the root must be kept in a variable while
    // it is used.
    static const LayoutNode& at(const LayoutNode& node, const std::string& path) {
        std::size_t end = path.find('/');
        for (const LayoutNode& child : node.children) {
            if (child.name == path.substr(0, end)) {
                return end == std::string::npos ? child : at(child, path.substr(end + 1));
            }
        }
        throw std::runtime_error("no node " + path);
    }
    static std::string box(const LayoutNode& node) {
        return fmt(node.x) + "," + fmt(node.y) + " " + fmt(node.width) + "x" + fmt(node.height);
    }
    // Cuts off the fraction, so box doesn't notice a shift of less than one unit.
    static std::string fmt(float value) { return std::to_string(int(value)); }

    FewPictures pictures;
    Lettering lettering{content::fontFile()};
    Mistakes mistakes;
    std::deque<Screen> screens;
};

}

// The column leaves 380x280 inside its padding. Three gaps of 20, the 40 of top and twice 30 for
// the ends leave 120 for rest.
TEST_F(LayoutTest, PlacesCountFromTheLowerLeft) {
    LayoutNode root = screen("  column pad=10 gap=20 fill\n"
                             "    top: row x40\n"
                             "      a: stack 30x30\n"
                             "      b: stack fill\n"
                             "      c: stack 50x20 top\n"
                             "    rest: stack fill\n"
                             "      corner: stack 16x16 over top right move=4,-4\n"
                             "      turned: stack 40x20 left bottom anchor=0.5,1\n"
                             "      pic: image panel 60x50\n"
                             "    end1..2: grid x30 columns=2 gap=10\n"
                             "      cell1..2: stack fill\n"
                             "  dot: stack 10x10 by=b left\n");
    // The screen's node is named after the last part of its path, without Skin.
    EXPECT_EQ(root.name, "AUI");
    EXPECT_EQ(box(at(root, "top")), "10,250 380x40");
    // Without a word for its position, a part stands in the middle of the row's height: (40 - 30)
    // / 2 = 5.
    EXPECT_EQ(box(at(root, "top/a")), "0,5 30x30");
    // The row sets no gap and gets 12: 380 - 30 - 50 - 2 * 12 = 276, starting at 30 + 12.
    EXPECT_EQ(box(at(root, "top/b")), "42,0 276x40");  // what a, c and the gaps leave
    EXPECT_EQ(box(at(root, "top/c")), "330,20 50x20");
    EXPECT_EQ(box(at(root, "rest")), "10,110 380x120");
    // The upper right corner would be 364,104. The second number of move counts downwards, so -4
    // raises y to 108.
    EXPECT_EQ(box(at(root, "rest/corner")), "368,108 16x16");
    // The box itself lies at 0,0; half its width and its full height lead to the anchor.
    EXPECT_EQ(box(at(root, "rest/turned")), "20,20 40x20");  // the position of its anchor
    // Centred, the panel would be at 160,35; its shadow of 4 moves the node's corner to 156,31.
    EXPECT_EQ(box(at(root, "rest/pic")), "156,31 68x58");    // with the shadow around it
    EXPECT_EQ(box(at(root, "end2")), "10,10 380x30");
    // Two columns with a gap of 10 get (380 - 10) / 2 = 185 each, so the second starts at 195.
    EXPECT_EQ(box(at(root, "end2/cell2")), "195,0 185x30");
    // Measured from b although that lies deeper, inside top: x is 10 + 42, and y is 250 + (40 -
    // 10) / 2.
    EXPECT_EQ(box(at(root, "dot")), "52,265 10x10");
}

// Covers what widgets add to plain boxes: states, samples, hidden nodes, the inner node of a list,
// and the flat list.
TEST_F(LayoutTest, WidgetsFindTheirStatesAndParts) {
    LayoutNode root = screen("  go: stack type=Button 200x60\n"
                             "    image button down=pressed under\n"
                             "    txt: label \"去|留\" size=24 color=#102030 down=#405060 right\n"
                             "  hook: row type=CheckBox x56 over left\n"
                             "    image tick\n"
                             "    mark: image tick status=down\n"
                             "  life: stack type=Progress 100x20 over top\n"
                             "    image bar fill\n"
                             "  rows: list 200x80 over bottom\n"
                             "    item: stack x50\n"
                             "      image tick sample\n"
                             "      lines: label \"一\\n二\" lines=2 unedged\n"
                             "      lines: image tick sample over\n"
                             "    note: label \"空\" over hidden\n");
    const LayoutNode& picture = at(root, "go/button");
    EXPECT_EQ(picture.type, "Image9");
    // The button's shadow of 2 surrounds the 200x60 of the widget on each side.
    EXPECT_EQ(box(picture), "-2,-2 204x64");
    ASSERT_TRUE(picture.state("normal") && picture.state("down"));
    // The borders include the shadow, 20 + 2. The middle is what the picture's own size leaves:
    // 100 - 40 = 60 and 56 - 40 = 16.
    StateSkin normal{.name = "button",
                     .status = "normal",
                     .img = "p.button",
                     .width = 204,
                     .height = 64,
                     .left = 22,
                     .bottom = 22,
                     .midWidth = 60,
                     .midHeight = 16};
    EXPECT_EQ(*picture.state("normal"), normal);
    // Counts from the node, which already starts at -2: the shadow of 5 starts at -5, thus 3
    // further left. The width is 200 + 2 * 5.
    EXPECT_EQ(picture.state("down")->x, -3);  // a wider shadow
    EXPECT_EQ(picture.state("down")->width, 210);
    const StateSkin& text = at(root, "go/txt").states.at(0);
    // The label gives two texts, divided by |; the first state shows the first.
    EXPECT_EQ(text.txt + " " + text.align, "去 right");
    EXPECT_EQ(text.color, (Color{16, 32, 48, 255}));
    EXPECT_EQ(at(root, "go/txt").state("down")->color, (Color{64, 80, 96, 255}));
    EXPECT_EQ(at(root, "hook/mark").states.at(0).status, "down");
    EXPECT_EQ(at(root, "life/bar").type, "Image");  // at full length: the client cuts it to the value
    EXPECT_EQ(screens[0].composed.at(0).name, at(root, "life/bar").states.at(0).img);
    // The list puts its items into a node called inner. The first item hangs from the top: 80 - 50
    // = 30.
    EXPECT_EQ(box(at(root, "rows/inner/item")), "0,30 200x50");
    // The sample that is also called lines causes no complaint about equal names, as screen would
    // have reported it.
    EXPECT_EQ(at(root, "rows/inner/item").children.size(), 1u);  // samples are only for the preview
    EXPECT_EQ(at(root, "rows/inner/item/lines").states.at(0).lines, 2);
    EXPECT_TRUE(at(root, "rows/note").hidden);

    LayoutList list = flat(root);
    std::string parents;
    for (const LayoutEntry& entry : list.entries) parents += entry.node.name + std::to_string(entry.parent) + " ";
    // The number behind each name tells its parent: -1 for none, 1 for AUI. Parts of widgets, such
    // as the button's label, get no entries of their own.
    EXPECT_EQ(parents, "AUI-1 go1 hook1 life1 rows1 ");
    // The entry of a widget still holds its whole node, children included.
    EXPECT_EQ(list.entries.at(1).node, at(root, "go"));
}

// The first use gives a text, a kind and a size, the second only a mark. So the second falls back
// on the first choice, one, and only the second gets extra, since an empty mark fails its when.
TEST_F(LayoutTest, MacrosTakeTextsWordsAndIndentedLines) {
    compile({{"a.layout", "include shared.layout\n"
                          "define pair text kind=one/two mark=\n"
                          "  row gap=0\n"
                          "    $name: label \"$text\" $kind\n"
                          "    content\n"
                          "    extra: stack 10x10 when=$mark\n"
                          "screen ui/a/AUISkin 400x300\n"
                          "  column fill\n"
                          "    first: pair \"甲\" two 300x40\n"
                          "      inner: stack 20x20\n"
                          "    second: pair mark=yes\n"},
             {"shared.layout", "style one size=18\nstyle two size=30\n"}});
    EXPECT_THAT(mistakes.all(), ElementsAre());
    LayoutNode root = screens.at(0).layout();
    EXPECT_EQ(at(root, "first").states.at(0).size, 30);
    EXPECT_EQ(at(root, "second").states.at(0).size, 18);
    // The one letter of size 30 takes 30 in width, and the gap is 0. The row of 40 hangs at the
    // top of 300, which puts inner at 260 + 10.
    EXPECT_EQ(box(at(root, "inner")), "30,270 20x20");
    // These are first, inner, second and extra. The column and the rows have no names and leave no
    // nodes, so their parts belong to the screen.
    EXPECT_EQ(root.children.size(), 4u);
}

// The line below the macro is written once, but its place lies in a range of two nodes, so each
// needs its own copy.
TEST_F(LayoutTest, EachNodeOfARangeHoldsTheLinesBelowTheMacro) {
    compile({{"a.layout", "define sides\n"
                          "  row\n"
                          "    side1..2: stack 50x50\n"
                          "      content\n"
                          "screen ui/a/AUISkin 400x300\n"
                          "  sides\n"
                          "    inner: stack 20x20\n"}});
    EXPECT_THAT(mistakes.all(), ElementsAre());
    LayoutNode root = screens.at(0).layout();
    for (const char* side : {"side1", "side2"}) EXPECT_EQ(at(root, side).children.size(), 1u) << side;
}

TEST_F(LayoutTest, ErrorsNameTheLineAndTheFault) {
    struct Case {
        std::string source, complaint;
    };
    const std::string head = "screen ui/a/AUISkin 400x300\n";
    // Where a complaint has numbers, they follow from the source: eight letters of size 20 need
    // 160, and two stacks of 250 with a gap of 12 are 112 wider than 400. An unknown $ word is
    // reported in the macro's body, but a macro that holds itself at its use.
    for (const Case& c : std::vector<Case>{
             {head + "  colunm\n", "a.layout:2: there is no kind called colunm"},
             {head + "  row shiny\n", "a.layout:2: what does \"shiny\" mean?"},
             {head + "  stack gap=wide\n", "a.layout:2: a number was expected, not \"wide\""},
             {head + "  image panle\n", "a.layout:2: there is no picture called panle"},
             {head + "  label \"x\" down=tabonn\n", "a.layout:2: there is no colour called tabonn"},
             {head + "  label \"open\n", "a.layout:2: a quote is not closed"},
             {head + "  label \"天地玄黄宇宙洪荒\" 100x\n",
              "a.layout:2: the text \"天地玄黄宇宙洪荒\" needs 160, there is room for 100"},
             {head + "  row\n    stack 250x\n    stack 250x\n", "a.layout:2: what stands in this row is 112 too wide"},
             {head + "  row\n    stack 250x centre\n",
              "a.layout:3: \"centre\" does nothing in a row: only a stack has room for that"},
             {head + "  stack 500x\n", "a.layout:2: this stack reaches beyond AUI: 500x300 at -50,0 in 400x300"},
             {head + "  go: stack type=Button 90x40\n", "a.layout:2: go is 90x40, a finger needs 56"},
             {head + "  a: stack type=Button 90x60\n  b: stack type=Button 90x60\n",
              "a.layout:3: b lies on a (line 2)"},
             {head + "  a: stack 9x9 by=b\n  b: stack 9x9 by=c\n  c: stack 99x99\n",
              "a.layout:2: b is placed later: write it first"},
             {head + "  column\n    a: stack 9x9\n    a: stack 9x9\n", "a.layout:4: a sibling is called a too"},
             {head + "  a: stack type=Button 90x60\n  b: stack 20x20 over\n",
              "a.layout:3: b lies over a (line 2) and takes its touches"},
             {"define loop\n  row\n    loop\n    loop\n" + head + "  loop\n",
              "a.layout:6: the macro loop holds itself"},
             {"define go text\n  label \"$txet\"\n" + head + "  go \"x\"\n", "a.layout:2: this macro has no $txet"},
             {"style big big size=20\n" + head + "  row big\n", "a.layout:3: what does \"big\" mean?"},
             {"include a.layout\n", "a.layout:1: a.layout includes itself"},
             {head + "  a3..1: stack 9x9\n", "a.layout:2: a3..1 counts down"},
             {"row\n", "a.layout:1: a screen begins with \"screen ui/feature/NameUISkin\""}}) {
        compile({{"a.layout", c.source}});
        // Looks for the complaint among all mistakes, because one fault may cause others.
        EXPECT_THAT(mistakes.all(), testing::Contains(c.complaint)) << c.source;
    }
}
