#include "content/fonts/Subset.h"
#include "content/shared/Font.h"
#include "platform/base/Errors.h"

#include <fstream>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_SFNT_NAMES_H
#include <gtest/gtest.h>

namespace {

struct Face {
    // FreeType doesn't copy the bytes, so the string must outlive the Face.
    explicit Face(const std::string& bytes) {
        EXPECT_EQ(FT_Init_FreeType(&library), 0);
        EXPECT_EQ(FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(bytes.data()), FT_Long(bytes.size()), 0,
                                     &face),
                  0);
    }
    // Also releases the face, which belongs to the library.
    ~Face() { FT_Done_FreeType(library); }
    std::string outline(char32_t code) {  // points and width
        // Unscaled loading gives font units, so no size has to be set and equal outlines give
        // equal text.
        EXPECT_EQ(FT_Load_Char(face, code, FT_LOAD_NO_SCALE), 0);
        std::string all = std::to_string(face->glyph->advance.x);
        for (int i = 0; i < face->glyph->outline.n_points; ++i) {
            all += " " + std::to_string(face->glyph->outline.points[i].x) + "," +
                   std::to_string(face->glyph->outline.points[i].y);
        }
        return all;
    }
    std::string notice(unsigned id) {
        for (FT_UInt i = 0; i < FT_Get_Sfnt_Name_Count(face); ++i) {
            FT_SfntName name;
            // The name isn't decoded and has no closing zero, hence the explicit length.
            if (FT_Get_Sfnt_Name(face, i, &name) == 0 && name.name_id == id && name.language_id == 0x409)
                return {reinterpret_cast<const char*>(name.string), name.string_len};
        }
        return "";
    }
    FT_Library library = nullptr;
    FT_Face face = nullptr;
};

}

TEST(ContentFonts, SubsetKeepsTheRequestedCharacters) {
    std::ifstream file(content::fontFile(), std::ios::binary);
    std::string whole(std::istreambuf_iterator<char>(file), {});
    ASSERT_FALSE(whole.empty());
    std::string part = content::subsetOfFont(whole, {U'A', U'é', U'¨', U'剑', U'九', U'乞', U'\U000e0001'}, "Test Kai");
    EXPECT_LT(part.size(), 500'000u);
    Face before(whole), after(part);
    EXPECT_STREQ(after.face->family_name, "Test Kai");
    // Without this, two missing notices would be equal and pass the next check.
    EXPECT_NE(before.notice(0), "");
    EXPECT_EQ(after.notice(0), before.notice(0));  // the copyright
    EXPECT_EQ(after.face->ascender, before.face->ascender);
    for (char32_t kept : {U'A', U'é', U'¨', U'剑', U'九', U'乞'}) EXPECT_EQ(after.outline(kept), before.outline(kept));
    // FreeType gives index 0 for a character that the font lacks.
    EXPECT_EQ(FT_Get_Char_Index(after.face, U'歌'), 0u);
    for (std::size_t size : {std::size_t(3), std::size_t(100), whole.size() / 2}) {
        EXPECT_THROW(content::subsetOfFont(whole.substr(0, size), {U'A'}, "Test Kai"), Error) << size;
    }
}
