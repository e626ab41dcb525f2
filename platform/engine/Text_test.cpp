/*
 * Checks text from its bytes to its drawn corners. The first tests need no font file: they repair
 * UTF-8 and break lines with a font whose widths can be counted by hand. The others use the
 * fixture's fonts, measure a text or draw it with a Renderer, and then read the collected
 * vertices, since there is no window to look at.
 */
#include "platform/base/PackageFile.h"
#include "platform/base/Utf8.h"
#include "platform/engine/DrawList.h"
#include "platform/engine/GlyphAtlas.h"
#include "platform/engine/LineBreaks.h"
#include "platform/engine/Text.h"
#include "platform/engine/TextLayoutFixture.h"
#include "platform/formats/Fonts.h"

using namespace engine;

TEST(Utf8, ReadsAnythingAsWholeCharacters) {
    EXPECT_EQ(utf8::split("a剑é𠮷"), (std::vector<std::string>{"a", "剑", "é", "𠮷"}));
    // The count is in characters, not bytes, and one beyond the end returns the whole text.
    EXPECT_EQ(utf8::left("青云宗", 2), "青云");
    EXPECT_EQ(utf8::left("青云宗", 9), "青云宗");
    // Damage is replaced byte by byte: the two bytes of a cut-off character give two marks, while
    // whole characters beside them stay as they are.
    const std::pair<std::string, std::string> damaged[] = {
        {"\xe5\x89", "\ufffd\ufffd"},                      // cut off
        {"\xc0\xafx", "\ufffd\ufffdx"},                    // overlong
        {"\xed\xa0\x80", "\ufffd\ufffd\ufffd"},            // half of a surrogate pair
        {"\xf4\x90\x80\x80", "\ufffd\ufffd\ufffd\ufffd"},  // beyond the last character
        {"\x80剑\xff", "\ufffd剑\ufffd"},
    };
    for (const auto& [bytes, whole] : damaged) EXPECT_EQ(utf8::repaired(bytes), whole);
}

// Chinese characters are as wide as high, all others half as wide.
struct PlainFont : Font {
    PlainFont() { ascent = 1; }
    bool has(char32_t) const override { return true; }
    // 攻击提高 is 4 wide and 12% is 1.5, so at a width of 5 the number moves to the next line as a
    // whole.
    float measure(char32_t code) override { return code < 0x2e80 ? 0.5f : 1; }
};

TEST(LineBreaks, FallWhereAReaderExpectsThem) {
    struct Case {
        const char* text;
        float width;
        const char* lines;
    };
    // A `|` marks a break, and a width of 0 sets no limit. Spaces at a break belong to neither
    // line, but those at the end of the text stay: `a quick  fox ` gives 3.5 and 2. A word wider
    // than a line is cut where the line is full: at 3, six letters of `unbreakable` fit.
    const Case cases[] = {
        {"", 5, ""},
        {"炉火九转方成此丹", 3, "炉火九|转方成|此丹"},
        {"炉火九转", 0, "炉火九转"},
        {"一\n\n二", 5, "一||二"},
        {"炉火九，转", 3, "炉火|九，转"},  // a closing mark begins no line
        {"他说《九转", 3, "他说|《九转"},  // an opening one ends none
        {"a quick fox", 4, "a quick|fox"},
        {"a quick  fox ", 4, "a quick|fox "},
        {"攻击提高12%", 5, "攻击提高|12%"},  // numbers stay whole
        {"一unbreakable", 3, "一|unbrea|kable"},
        {"，，，，", 2, "，，|，，"},
        {"剑", 0.5f, "剑"},
        {"剑客", 0.5f, "剑|客"},
        {"　　炉火", 3, "　　炉|火"},  // indented
    };
    PlainFont font;
    for (const Case& c : cases) {
        std::vector<TextLine> lines;
        breakLines(lines, c.text, font, 1, c.width);
        std::string all;
        for (const TextLine& line : lines) {
            std::string_view part = std::string_view(c.text).substr(line.begin, line.end - line.begin);
            float width = 0;
            // utf8::take shortens `rest` by the character it returns, so the loop needs no step of
            // its own.
            for (std::string_view rest = part; !rest.empty();) width += font.advance(utf8::take(rest));
            EXPECT_FLOAT_EQ(line.width, width) << c.text;
            // Comparing addresses finds the first line even if it is empty, so an empty line in
            // the middle still shows up as `||`.
            all += (&line == &lines.front() ? "" : "|") + std::string(part);
        }
        EXPECT_EQ(all, c.lines) << c.text << " in " << c.width;
    }
}

TEST_F(TextLayout, KnowTheirSizeAtOnce) {
    Text text(*fonts);
    text.set("青云宗", {.size = 20});
    const float line = text.size().height;
    EXPECT_NEAR(text.size().width, 60, 0.01);
    EXPECT_GT(line, 20);
    // The spacing is added between the two lines, not after the last one.
    text.set("青云宗\n石", {.size = 20, .lineSpacing = 4});
    EXPECT_FLOAT_EQ(text.size().height, 2 * line + 4);
    text.set("青云宗", {.size = 20, .width = 40});
    EXPECT_EQ(text.lineCount(), 2);
    EXPECT_EQ(text.size(), (Size{40, 2 * line}));

    // Two characters of 20 fit into 45 and three would need 60. Each takes three bytes in UTF-8,
    // hence 6.
    Fonts::Fit fit = fonts->fit("青云宗", {.size = 20}, 45);
    EXPECT_EQ(fit.characters, 2u);
    EXPECT_EQ(fit.bytes, 6u);
    EXPECT_TRUE(fonts->canShow("青云宗 128,960"));
    // One character that the font lacks is enough to make the whole text fail.
    EXPECT_FALSE(fonts->canShow("青\U0010fffd"));
}

TEST_F(TextLayout, StandWhereTheirBoxSays) {
    // The middle of all that is drawn, in a box of 200 x 100.
    auto middle = [&](HAlign across, VAlign down) {
        Text text(*fonts);
        text.set("国", {.size = 20, .across = across, .down = down, .width = 200, .height = 100});
        Renderer renderer;
        renderer.begin({1280, 720});
        text.draw(renderer, {});
        renderer.end();
        // The start has a negative size, so the corners alone decide the result. They lie between
        // 0 and 1000 here.
        Rect all{1000, 1000, -1000, -1000};
        for (const DrawVertex& corner : renderer.drawn().vertices) all = all.unite({corner.at.x, corner.at.y, 0, 0});
        return all.centre();
    };
    // y grows upwards: at the bottom the middle of the character is near 12, at the top near 100 -
    // 12 = 88.
    const Vec2 lowerLeft = middle(HAlign::left, VAlign::bottom), upperRight = middle(HAlign::right, VAlign::top);
    const Vec2 centre = middle(HAlign::centre, VAlign::middle);
    EXPECT_NEAR(lowerLeft.x, 10, 2);
    EXPECT_NEAR(lowerLeft.y, 12, 3);
    EXPECT_NEAR(upperRight.x, 190, 2);
    EXPECT_NEAR(upperRight.y, 88, 3);
    EXPECT_NEAR(centre.x, 100, 2);
    EXPECT_NEAR(centre.y, 50, 3);
}

TEST_F(TextLayout, AreDrawnForThePixelsTheyCover) {
    Text text(*fonts);
    text.set("国", {.size = 20});
    auto atlasPixelsPerPixel = [&](float pixels, float scale) {
        Renderer renderer;
        for (int frame = 0; frame < 2; ++frame) {  // a text gets sharp in the second frame at the same scale
            // Both frames use the same scale, and only the vertices of the second one are examined
            // below.
            fonts->nextFrame(pixels);
            renderer.begin({1280, 720});
            // The offset of 10.3 and 5.2 lies between pixels on purpose, so the check of `left`
            // proves that drawing moves the character onto whole ones.
            text.draw(renderer, {.to = {scale, 0, 0, scale, 10.3f, 5.2f}});
            renderer.end();
        }
        const auto& vertices = renderer.drawn().vertices;
        EXPECT_EQ(vertices.size(), 4u);
        const float left = vertices[0].at.x * pixels, right = vertices[1].at.x * pixels;
        EXPECT_NEAR(left, std::round(left), 0.01) << "between two pixels";
        // Texture coordinates are fractions of the atlas, so this is the width in atlas pixels
        // divided by the width on the screen. A result of 1 means that nothing is stretched: at
        // 1.5 pixels per unit, a size of 20 must be rendered at 30.
        return (vertices[1].uv.x - vertices[0].uv.x) * GlyphAtlas::width / (right - left);
    };
    EXPECT_NEAR(atlasPixelsPerPixel(1, 1), 1, 0.01);
    EXPECT_NEAR(atlasPixelsPerPixel(1.5f, 1), 1, 0.01);
    EXPECT_NEAR(atlasPixelsPerPixel(1, 2), 1, 0.01);
}

TEST_F(TextLayout, DrawOnWhenTheAtlasIsFull) {
    Text text(*fonts);
    auto draw = [&] {
        fonts->nextFrame(1);
        Renderer renderer;
        renderer.begin({5000, 5000});
        text.draw(renderer, {});
        renderer.end();
        return renderer.drawn().vertices.size();
    };
    const std::size_t empty = textures.bytes();
    // Thirty sizes of 60 characters each ask for 1800 different glyph pictures, more than the
    // atlas is meant to keep.
    for (int size = 170; size < 200; ++size) {
        std::string many;
        for (char32_t code = 0x4e00; code < 0x4e00 + 60; ++code) utf8::append(many, code);
        text.set(many, {.size = float(size), .width = 1280});
        // Four corners for each of the 60 characters: none may be left out, however full the atlas
        // is.
        EXPECT_EQ(draw(), 240u) << size;
        for (int i = 0; i < 30; ++i) draw();
        endFrame();
    }
    // Only the growth since `empty` counts. Two bytes per pixel are allowed, and one page more
    // than usual.
    EXPECT_LE(textures.bytes() - empty,
              std::size_t(GlyphAtlas::width * GlyphAtlas::height * 2 * (GlyphAtlas::usualPages + 1)));
}

TEST_F(TextLayout, ReplaceDamagedFonts) {
    writeFile(folder + "ui/fonts/default.ttf", "no font at all");
    writeFile(folder + "ui/fonts/fight.font",
              packed(BitmapFontRecord{30, {{'1', "fight.1", 18}, {'2', "fight.2", 20}}}));
    writeFile(folder + "ui/fonts/broken.font", "VKF1");
    // Hides the fixture's `fonts`, which were made before these files existed.
    Fonts fonts(files, textures, frames);
    EXPECT_NEAR(fonts.width("青云", {.size = 20}), 40, 0.01);
    // The widths of the record add up: 18 + 20 + 18 = 56.
    EXPECT_NEAR(fonts.width("121", {.font = "fight"}), 56, 0.01);
    EXPECT_FLOAT_EQ(fonts.lineHeight({.font = "fight"}), 30);
    EXPECT_FALSE(fonts.canShow("3", "fight"));
    // A damaged named font is replaced too, at the size that was asked for.
    EXPECT_NEAR(fonts.width("青", {.font = "broken", .size = 20}), 20, 0.01);
}
