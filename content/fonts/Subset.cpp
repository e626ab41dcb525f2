/*
 * Cuts a TrueType font down to the wanted characters and gives it a new family name. The font is
 * split into tables by their four-letter tags, FreeType finds the glyph of each character, and the
 * outlines of the others are dropped. The tables for characters, names and glyph names are then
 * written anew, while those that go by glyph number, such as the widths, can stay. The steps share
 * and change one map of tables; joining them must come last, because it computes the checksums.
 * Broken input ends in an error.
 */
#include "content/fonts/Subset.h"

#include "platform/base/Errors.h"

#include <cstdint>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <map>
#include <memory>
#include <string_view>
#include <vector>

namespace content {

namespace {

// Reads a font's big-endian numbers.
struct Bytes {
    // A view, not a copy: the font or table must outlive it.
    std::string_view all;
    std::uint32_t number(std::size_t at, int size) const {
        if (at + std::size_t(size) > all.size()) fail("the font ends too early");
        std::uint32_t value = 0;
        // The cast to an unsigned byte matters: a negative `char` would set all the higher bits.
        // Bytes 1 and 2 give 1 * 256 + 2 = 258.
        for (int i = 0; i < size; ++i) value = value << 8 | std::uint8_t(all[at + std::size_t(i)]);
        return value;
    }
    std::uint32_t u16(std::size_t at) const { return number(at, 2); }
    std::uint32_t u32(std::size_t at) const { return number(at, 4); }
    std::string_view part(std::size_t at, std::size_t size) const {
        // Subtracting avoids the overflow that `at + size` could have with numbers from the font.
        if (at > all.size() || size > all.size() - at) fail("the font ends too early");
        return all.substr(at, size);
    }
};

// Writes the highest byte first and drops what doesn't fit into `size` bytes: 258 in two bytes
// becomes 1, 2.
void put(std::string& to, std::uint32_t value, int size) {
    for (int i = size; i-- > 0;) to += char(value >> 8 * i);
}
void set32(std::string& in, std::size_t at, std::uint32_t value) {
    for (std::size_t i = 0; i < 4; ++i) in[at + i] = char(value >> 8 * (3 - i));
}

using Tables = std::map<std::string, std::string>;  // in the order that a font's directory needs

Tables tablesOf(std::string_view font) {
    Bytes bytes{font};
    if (bytes.u32(0) != 0x00010000) fail("no TrueType font");
    Tables tables;
    for (std::uint32_t i = 0; i < bytes.u16(4); ++i) {
        // The directory begins after 12 bytes and has 16 for each table: tag, checksum, place and
        // length. The old checksum is not read.
        std::size_t entry = 12 + 16 * std::size_t(i);
        tables[std::string(bytes.part(entry, 4))] = bytes.part(bytes.u32(entry + 8), bytes.u32(entry + 12));
    }
    for (const char* needed : {"head", "maxp", "loca", "glyf", "hhea", "hmtx"})
        if (!tables.contains(needed)) fail(std::string("the font has no table ") + needed);
    return tables;
}

// A character that the font lacks has glyph 0 and is left out without an error.
std::map<char32_t, std::uint32_t> glyphsOf(const std::string& font, const std::set<char32_t>& characters) {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    if (FT_Init_FreeType(&library)) fail("no FreeType");
    // Releases the library, and the face with it, even if `fail` throws below. The face reads from
    // `font` without copying it.
    std::unique_ptr<std::remove_pointer_t<FT_Library>, decltype(&FT_Done_FreeType)> end(library, FT_Done_FreeType);
    if (FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(font.data()), FT_Long(font.size()), 0, &face))
        fail("a font that cannot be read");
    std::map<char32_t, std::uint32_t> glyphs;
    for (char32_t character : characters)
        if (FT_UInt glyph = FT_Get_Char_Index(face, character)) glyphs[character] = glyph;
    return glyphs;
}

class Outlines {
public:
    explicit Outlines(const Tables& tables)
        : glyf{tables.at("glyf")}, loca{tables.at("loca")}, count(Bytes{tables.at("maxp")}.u16(4)),
          hasLongOffsets_(Bytes{tables.at("head")}.u16(50) != 0) {}

    std::string_view outline(std::uint32_t glyph) const {
        // A glyph has no length of its own: it ends where the next begins. The table of places
        // therefore has one entry more than there are glyphs. Equal places mean an empty outline,
        // as for a space.
        std::size_t from = place(glyph), to = place(glyph + 1);
        if (to < from) fail("the font's outlines are out of order");
        return glyf.part(from, to - from);
    }

    // Keeps a glyph, and the glyphs that it consists of.
    void keep(std::uint32_t glyph, std::set<std::uint32_t>& kept) const {
        // A glyph that was kept before ends the search, so shared pieces are visited once and a
        // circle of pieces can't recurse forever.
        if (glyph >= count || !kept.insert(glyph).second) return;
        Bytes shape{outline(glyph)};
        // The first number counts contours. It is negative for a glyph made of pieces, which reads
        // as 0x8000 or more without a sign.
        if (shape.all.empty() || shape.u16(0) < 0x8000) return;
        constexpr std::uint32_t longNumbers = 1, oneScale = 8, morePieces = 0x20, twoScales = 0x40, matrix = 0x80;
        // Pieces begin after the contour count and the bounding box, 10 bytes in all.
        for (std::size_t at = 10;;) {
            std::uint32_t flags = shape.u16(at);
            keep(shape.u16(at + 2), kept);
            // Skips the flags, the glyph, its two offsets and its scale. Flags 0x29 mean long
            // offsets, one scale and more pieces: 4 + 4 + 2 = 10 bytes to the next piece.
            at += 4 + (flags & longNumbers ? 4 : 2);
            at += flags & oneScale ? 2 : flags & twoScales ? 4 : flags & matrix ? 8 : 0;
            if (!(flags & morePieces)) return;
        }
    }

    Bytes glyf, loca;
    std::uint32_t count;

private:
    std::size_t place(std::uint32_t glyph) const {
        // Short entries hold half of the place: 50 stands for byte 100.
        return hasLongOffsets_ ? loca.u32(4 * std::size_t(glyph)) : 2 * std::size_t(loca.u16(2 * std::size_t(glyph)));
    }
    bool hasLongOffsets_;
};

// Glyphs keep their numbers; unneeded ones become empty.
void cutOutlines(Tables& tables, const std::map<char32_t, std::uint32_t>& glyphs) {
    Outlines outlines(tables);
    std::set<std::uint32_t> kept;
    // Glyph 0 is what is shown for characters that the font lacks, so it stays whatever was asked
    // for.
    outlines.keep(0, kept);
    for (const auto& [character, glyph] : glyphs) outlines.keep(glyph, kept);
    std::string glyf, loca;
    for (std::uint32_t glyph = 0; glyph < outlines.count; ++glyph) {
        // The place is noted even for a dropped glyph, which makes its length zero. If glyph 0
        // takes 32 bytes, 1 is dropped and 2 takes 20, the places are 0, 32, 32 and, after the
        // loop, 52.
        put(loca, std::uint32_t(glyf.size()), 4);
        if (!kept.contains(glyph)) continue;
        glyf += outlines.outline(glyph);
        glyf.resize((glyf.size() + 3) / 4 * 4);
    }
    put(loca, std::uint32_t(glyf.size()), 4);
    // `outlines` looks into the old tables, so they are replaced only after its last use.
    tables["glyf"] = std::move(glyf);
    tables["loca"] = std::move(loca);
    tables["head"][51] = 1;  // offsets have four bytes
}

// Neighbouring characters with neighbouring glyphs share a group of first character, last
// character and first glyph: 65, 66, 67 with glyphs 36, 37, 38 become 65, 67, 36. The map's order
// gives the ascending groups that the format demands.
std::string characterTable(const std::map<char32_t, std::uint32_t>& glyphs) {
    std::string groups;
    std::uint32_t count = 0, last = 0, lastGlyph = 0;
    for (const auto& [character, glyph] : glyphs) {
        if (count && character == last + 1 && glyph == lastGlyph + 1) {
            // The last character is the middle one of the group's three numbers, 8 bytes before
            // the end.
            set32(groups, groups.size() - 8, character);
        } else {
            put(groups, character, 4);
            put(groups, character, 4);
            put(groups, glyph, 4);
            ++count;
        }
        last = character;
        lastGlyph = glyph;
    }
    std::string table;
    put(table, 0, 2);
    put(table, 1, 2);  // one map:
    put(table, 3, 2);
    put(table, 10, 2);
    put(table, 12, 4);  // for Windows, with all of Unicode
    put(table, 12, 2);
    put(table, 0, 2);
    // The length counts the 16 bytes from the format number on, but not the 12 before it.
    put(table, std::uint32_t(16 + groups.size()), 4);
    put(table, 0, 4);
    put(table, count, 4);
    return table + groups;
}

// The name table's entries for Windows in English, with two bytes per letter.
constexpr std::uint32_t windows = 3, english = 0x409;
// The values are the name table's own numbers, so the order matters: 0 to 4, then 6, 13 and 14.
enum NameId { copyright, familyName, styleName, uniqueName, fullName, postScriptName = 6, licence = 13, licencePlace };

std::map<std::uint32_t, std::string> noticesOf(std::string_view names) {
    std::map<std::uint32_t, std::string> notices;
    Bytes table{names};
    for (std::uint32_t i = 0; i < table.u16(2); ++i) {
        std::size_t entry = 6 + 12 * std::size_t(i);
        std::uint32_t id = table.u16(entry + 6);
        bool isNotice = id == copyright || id == licence || id == licencePlace;
        if (!isNotice) continue;
        // Makes an empty entry even if the platform or language is wrong. One that is still empty
        // after the loop shows a notice that would be lost, and that is an error; a font without
        // such notices passes.
        std::string& notice = notices[id];
        if (table.u16(entry) == windows && table.u16(entry + 4) == english)
            notice = table.part(table.u16(4) + table.u16(entry + 10), table.u16(entry + 8));
    }
    for (const auto& [id, notice] : notices)
        if (notice.empty()) fail("the font has a notice of copyright or licence, but not for Windows in English");
    return notices;
}

// Adds the font's own names to the notices, whose numbers differ from these.
std::string nameTable(const std::string& family, std::map<std::uint32_t, std::string> names) {
    const std::pair<int, std::string> own[] = {{familyName, family},
                                               {styleName, "Regular"},
                                               {uniqueName, family + " subset"},
                                               {fullName, family},
                                               {postScriptName, family.substr(0, family.find(' '))}};
    for (const auto& [id, text] : own)
        for (char letter : text) names[std::uint32_t(id)] += {'\0', letter};
    std::string table, texts;
    put(table, 0, 2);
    put(table, std::uint32_t(names.size()), 2);
    put(table, std::uint32_t(6 + 12 * names.size()), 2);
    for (const auto& [id, text] : names) {
        put(table, windows, 2);
        put(table, 1, 2);
        put(table, english, 2);
        put(table, id, 2);
        put(table, std::uint32_t(text.size()), 2);
        put(table, std::uint32_t(texts.size()), 2);
        texts += text;
    }
    return table + texts;
}

// Adds up big-endian numbers of four bytes and lets the sum wrap. Missing bytes at the end count
// as zero, so padding doesn't change the sum: 1, 2 gives 0x01020000.
std::uint32_t sumOf(std::string_view bytes) {
    std::uint32_t sum = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i) sum += std::uint32_t(std::uint8_t(bytes[i])) << 8 * (3 - i % 4);
    return sum;
}

std::string fontOf(Tables& tables) {
    // The checksum of the whole font lies here and must be zero while the sums are made.
    set32(tables["head"], 8, 0);
    std::uint32_t count = std::uint32_t(tables.size()), power = 1, steps = 0;
    // Finds the largest power of two within the count, for the directory's search fields: 12
    // tables give power 8 and 3 steps, so 128, 3 and 64 are written.
    while (power * 2 <= count) {
        power *= 2;
        ++steps;
    }
    std::string font, body;
    put(font, 0x00010000, 4);
    put(font, count, 2);
    put(font, power * 16, 2);
    put(font, steps, 2);
    put(font, (count - power) * 16, 2);
    std::size_t start = 12 + 16 * tables.size(), head = 0;
    for (const auto& [name, table] : tables) {
        if (name == "head") head = start + body.size();
        font += name;
        put(font, sumOf(table), 4);
        put(font, std::uint32_t(start + body.size()), 4);
        // The directory gets the length without padding; the padding below lets each table begin
        // at a multiple of four.
        put(font, std::uint32_t(table.size()), 4);
        body += table;
        body.resize((body.size() + 3) / 4 * 4);
    }
    font += body;
    // Makes the finished font add up to 0xb1b0afba, as the format requires; the subtraction may
    // wrap.
    set32(font, head + 8, 0xb1b0afba - sumOf(font));
    return font;
}

}

std::string subsetOfFont(const std::string& font, const std::set<char32_t>& characters, const std::string& family) {
    Tables tables = tablesOf(font);
    std::map<char32_t, std::uint32_t> glyphs = glyphsOf(font, characters);
    cutOutlines(tables, glyphs);
    tables["cmap"] = characterTable(glyphs);
    // The old notices are read before the table is replaced.
    tables["name"] = nameTable(family, noticesOf(tables["name"]));
    // The lengths are given because a plain literal would end at its first zero byte.
    tables["post"] = std::string("\0\3\0\0", 4) + std::string(28, '\0');  // no names for glyphs
    // Kerning and ligatures go with these, and so does the signature, which wouldn't match the
    // changed font. A table that the font lacks is passed over.
    for (const char* unused : {"BASE", "GDEF", "GPOS", "GSUB", "vhea", "vmtx", "DSIG", "gasp"}) tables.erase(unused);
    return fontOf(tables);
}

}
