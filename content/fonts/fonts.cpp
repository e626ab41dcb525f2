// The kind "fonts": the interface's own font, reduced to the needed characters, and fonts of painted signs.

#include "platform/formats/Fonts.h"
#include "content/builder/Kind.h"
#include "content/fonts/Subset.h"
#include "content/pictures/Book.h"
#include "content/pictures/Paths.h"
#include "content/shared/Font.h"
#include "content/shared/Mistakes.h"
#include "content/shared/Sheet.h"
#include "platform/base/PackageFile.h"
#include "platform/base/Utf8.h"

#include <iconv.h>

namespace content {

namespace {

// ---- the interface's own font

// The 21,000 Chinese characters of GBK, also rare ones of names and traditional ones, with Latin, Greek, Cyrillic and signs.
std::set<char32_t> commonCharacters() {
    std::set<char32_t> all;
    for (char32_t code = 0x20; code < 0x250; ++code) all.insert(code);
    for (char32_t code = 0x2010; code < 0x2040; ++code) all.insert(code);
    iconv_t convert = iconv_open("UTF-32LE", "GBK");
    if (convert == iconv_t(-1)) fail("this system cannot read GBK");
    // Tries each pair of a first byte from 0x81 to 0xfe and a second from 0x40 to 0xfe. Pairs that
    // GBK leaves undefined make iconv fail and are skipped, so no table of gaps is needed.
    for (int row = 0x81; row < 0xff; ++row) {
        for (int cell = 0x40; cell < 0xff; ++cell) {
            char from[] = {char(row), char(cell)}, to[4] = {};
            char *in = from, *out = to;
            std::size_t left = 2, room = 4;
            if (iconv(convert, &in, &left, &out, &room) == std::size_t(-1)) continue;
            // UTF-32LE puts the lowest byte first: for 剑 the bytes 0x51, 0x52, 0 give 0x5251.
            // Without the casts to std::uint8_t, bytes from 0x80 on could turn negative and set
            // all higher bits. The fourth byte is 0 for every Unicode character.
            all.insert(std::uint8_t(to[0]) | char32_t(std::uint8_t(to[1])) << 8 | char32_t(std::uint8_t(to[2])) << 16);
        }
    }
    iconv_close(convert);
    return all;
}

// Rare characters are added if a source uses them.
Job fontJob(Project& project) {
    std::set<char32_t> characters = commonCharacters();
    std::string rare;
    std::vector<std::string> files = project.filesIn("src", "");
    for (const std::string& file : project.filesIn("content", "")) files.push_back(file);
    for (const std::string& file : files) {
        std::string source = project.read(file);
        for (std::string_view rest = source; !rest.empty();) {
            // ASCII is passed over byte by byte, as the set has it already. For the rest, take
            // must shorten `rest`, or the loop wouldn't end. Only a character new to the set
            // enters the settings, so each does so once: U+20000 adds "131072 ".
            if (std::uint8_t(rest[0]) < 0x80) rest.remove_prefix(1);
            else if (char32_t code = utf8::take(rest); characters.insert(code).second)
                rare += std::to_string(std::uint32_t(code)) + " ";
        }
    }
    // The set is captured by value, because the work can run after this function has returned.
    return {.name = "default.ttf", .settings = rare, .seconds = 0.5, .work = [characters](Work& work) {
        work.write("ui/fonts/default.ttf", subsetOfFont(work.read(fontFile()), characters, "Velkaro Kai"));
        work.write("ui/fonts/default.licence.txt", work.read("content/fonts/licence.txt"));
    }};
}

// ---- painted signs

constexpr const char* usualSigns = "0123456789+-x/%.,:()万亿级阶星层天次倍折第战力VIP";

// Gathers glyphs line by line in add, then writes all fonts and their common sheets in one call of
// write. The frame's name ties the parts together: the glyph's record, its picture and its entry
// in bleeds_ all carry it.
class FontPainter {
public:
    void add(Line& line) {
        std::vector<std::string> names = namesIn(line.word("a font's name"), line);
        double height = line.value("a height");
        if (height < 8 || height > 200) line.fail("expected a height from 8 to 200");
        // The order of reading matters, as each word is taken from the line. With no more words
        // the usual signs are drawn, each for itself. "AB" followed by "xy" draws A for the
        // character x and B for y.
        std::string metal = line.word("a metal"), drawn = line.atEnd() ? usualSigns : line.word(),
                    signs = line.atEnd() ? drawn : line.word();
        line.expectEnd();
        std::vector<std::string> pictures = utf8::split(drawn), codes = utf8::split(signs);
        // For drawn "VIP" and signs "V" there is one code but three pictures, so the three give
        // way to a single picture of the whole word.
        if (codes.size() == 1) pictures = {drawn};  // one character of the font draws a whole word
        if (codes.size() != pictures.size())
            line.fail("draws " + std::to_string(pictures.size()) + " signs for " + std::to_string(codes.size()));
        for (std::size_t i = 0; i < codes.size(); ++i) {
            // Painted once for all fonts of the line. The picture is named after the first font,
            // and the others refer to the same frame.
            GlyphRecord glyph = paint(line, names[0], pictures[i], metal, height, codes[i]);
            for (const std::string& name : names) {
                std::vector<GlyphRecord>& glyphs = fonts_[name].glyphs;
                // Each glyph is stored before the next is checked, so a sign repeated within one
                // line is refused too. As the first font and the code make up the frame's name,
                // this also keeps those names unique.
                if (contains(glyphs, glyph.code, &GlyphRecord::code))
                    line.fail("the font " + name + " has the sign " + codes[i] + " already");
                glyphs.push_back(glyph);
            }
        }
        for (const std::string& name : names)
            fonts_[name].lineHeight = std::max(fonts_[name].lineHeight, float(height));
    }

    void write(Work& work) {
        for (const auto& [name, font] : fonts_) work.write("ui/fonts/" + name + ".font", packed(font));
        PictureIndex index;
        for (Sheet& sheet : makeSheets(pictures_, scale)) {
            for (FrameRecord& frame : sheet.record.frames) {  // a glyph's outline reaches beyond its place in the line
                float bleed = bleeds_.at(frame.name);
                // With a bleed of 3, a frame 50 wide becomes 44 wide and its offset falls by 3 in
                // both directions.
                frame.offset = frame.offset - Vec2{bleed, bleed};
                frame.size = {frame.size.width - 2 * bleed, frame.size.height - 2 * bleed};
            }
            // Numbered by the sheets already in the index: fonts.png, fonts2.png, fonts3.png. The
            // path must be set before the record is moved into the index.
            sheet.record.image =
                "ui/sheets/fonts" + (index.sheets.empty() ? "" : std::to_string(index.sheets.size() + 1)) + ".png";
            work.write(sheet.record.image, png(sheet.image));
            index.sheets.push_back(std::move(sheet.record));
        }
        work.write(std::string(sheetRecords) + "fonts", packed(index));
    }

private:
    static theme::Sprite painted(const Line& line, const theme::Spec& glyph) try {
        return theme::paint("glyph", glyph);
    } catch (const Error& problem) {
        line.fail(problem.what());
    }

    GlyphRecord paint(const Line& line, const std::string& font, const std::string& text, const std::string& metal,
                      double height, std::string_view code) {
        char32_t character = utf8::take(code);
        std::string name = "font." + font + "." + std::to_string(std::uint32_t(character));
        theme::Sprite sprite = painted(line, theme::Spec(0, height, scale, {text, metal}));
        bleeds_[name] = float(sprite.bleed);
        pictures_.push_back({name, sprite.image.image()});
        // The width leaves out the bleed on both sides, just as write does for the frame, so
        // outlines of neighbours may overlap.
        return {std::uint32_t(character), name, float(sprite.image.width() - 2 * sprite.bleed)};
    }

    static constexpr float scale = 2;
    std::map<std::string, BitmapFontRecord> fonts_;
    std::map<std::string, float> bleeds_;  // by frame
    std::vector<Picture> pictures_;
};

std::vector<Job> planFonts(Project& project) {
    std::vector<std::string> files = project.files(".fonts");
    std::string all;
    // The list of names is part of the settings, so they change when a file is added, removed or
    // renamed.
    for (const std::string& file : files) all += file + "\n";
    return {fontJob(project), {.name = "painted", .settings = all, .seconds = 1, .work = [files](Work& work) {
        work.watch(fontFile());
        FontPainter painter;
        Mistakes mistakes;
        for (const std::string& file : files)
            for (Line& line : work.lines(file)) mistakes.attempt([&] { painter.add(line); });
        // Stands before write, so that nothing is written until every line has been tried and none
        // has failed.
        mistakes.throwAny();
        painter.write(work);
    }}};
}

const AddKind fonts{{.name = "fonts", .plan = planFonts}};

}

}
