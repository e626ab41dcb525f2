// Outlines are made on a finer grid: each point of the letter becomes a disc. That is ten times faster than stroking
// the curves of a Chinese character, and looks the same.

#include "platform/engine/TrueType.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

// Each pixel gets the highest cover within the radius. The image needs an empty border of that width.
static void spread(Bytes& cover, int width, float radius) {
    const int reach = int(std::lround(radius)), size = int(cover.size());
    Bytes wide = cover, wider(cover.size()), spread = cover;
    // At each turn, wide holds the cover widened by half pixels to both sides, and the disc's rows
    // of that half width are applied. With radius 2, the rows at distance 0 and 1 have half width
    // 2 and those at distance 2 have 0, so the disc's rows are 1, 5, 5, 5 and 1 pixels wide.
    for (int half = 0; half <= reach; ++half) {  // the disc's rows whose half width is `half`
        for (int up = 0; up <= reach; ++up) {
            float across = radius * radius - float(up * up);
            if (int(std::lround(std::sqrt(std::max(0.0f, across)))) != half) continue;
            const int step = up * width;
            for (int i = step; i < size; ++i) spread[i] = std::max(spread[i], wide[i - step]);
            for (int i = step; i < size; ++i) spread[i - step] = std::max(spread[i - step], wide[i]);
        }
        // The image is treated as one run of bytes, so the end of a row touches the start of the
        // next. The empty border keeps letters from spilling over there.
        for (int i = 1; i + 1 < size; ++i) wider[i] = std::max(std::max(wide[i - 1], wide[i]), wide[i + 1]);
        std::swap(wide, wider);
    }
    cover = std::move(spread);
}

static Bytes smaller(const Bytes& fine, int width, int height, int times) {
    if (times == 1) return fine;
    Bytes cover(std::size_t(width) * height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Starts at half the divisor, so that the division rounds: with times 3 it is 4, and
            // the divisor 9.
            int sum = times * times / 2;
            for (int row = 0; row < times; ++row) {
                const std::uint8_t* from = &fine[(std::size_t(y * times + row) * width + x) * times];
                for (int i = 0; i < times; ++i) sum += from[i];
            }
            cover[std::size_t(y) * width + x] = std::uint8_t(sum / (times * times));
        }
    }
    return cover;
}

// Two passes give a soft edge.
static void blur(Bytes& cover, int width, int height, int radius) {
    // Serves rows and columns alike: nextLine leads from line to line, step from pixel to pixel
    // within one.
    auto along = [&](int lines, int nextLine, int length, int step) {
        Bytes line(std::size_t(length) + 2 * radius + 1);
        for (int i = 0; i < lines; ++i) {
            std::uint8_t* at = &cover[std::size_t(i) * nextLine];
            // A copy is needed because the pixels are overwritten while the window still has to
            // subtract their old values. The zeros at both ends stand for what lies outside the
            // image.
            for (int k = 0; k < length; ++k) line[radius + k] = at[std::size_t(k) * step];
            int sum = 0;
            for (int k = 0; k < 2 * radius; ++k) sum += line[k];
            for (int k = 0; k < length; ++k) {
                // The window now has 2 * radius + 1 values, centred on pixel k. Updating the sum
                // keeps the cost independent of the radius.
                sum += line[k + 2 * radius];
                at[std::size_t(k) * step] = std::uint8_t(sum / (2 * radius + 1));
                sum -= line[k];
            }
        }
    };
    for (int times = 0; times < 2; ++times) {
        along(height, width, width, 1);
        along(width, 1, height, width);
    }
}

static GlyphImage emptyBox(const GlyphLook& look) {
    GlyphImage box{
        .left = 1, .top = int(look.size * 0.8f), .width = int(look.size * 0.45f), .height = int(look.size * 0.8f)};
    // Size 20 gives 9 by 16 pixels. With a side below 3 the box would have no inside.
    if (box.width < 3 || box.height < 3) return {};
    box.cover.resize(std::size_t(box.width) * box.height);
    for (int y = 0; y < box.height; ++y) {
        for (int x = 0; x < box.width; ++x) {
            bool edge = x == 0 || y == 0 || x == box.width - 1 || y == box.height - 1;
            box.cover[std::size_t(y) * box.width + x] = edge ? 255 : 0;
        }
    }
    return box;
}

GlyphImage TrueType::draw(unsigned glyph, const GlyphLook& look) const {
    if (!face_) return glyph == ' ' || glyph == 0x3000 ? GlyphImage{} : emptyBox(look);

    // Only outlines need the finer grid: with one, size 20 is drawn 3 times as large and size 40
    // twice.
    const int fine = look.outline <= 0 ? 1 : look.size <= 24 ? 3 : look.size <= 64 ? 2 : 1;
    const float unit = 64 * float(fine);  // a pixel in the library's units
    if (FT_Set_Char_Size(face_, 0, FT_F26Dot6(look.size * unit), 72, 72) != 0) return {};
    if (FT_Load_Glyph(face_, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    if (face_->glyph->format != FT_GLYPH_FORMAT_OUTLINE || face_->glyph->outline.n_points == 0) return {};

    FT_Outline& outline = face_->glyph->outline;
    const FT_Pos heavier = FT_Pos(look.heavier * unit);
    if (heavier > 0) FT_Outline_Embolden(&outline, heavier);
    const float lower = look.outline * 0.4f;  // light comes from above
    // Emboldening moves the letter's middle right and up by half of the added weight, and this
    // moves it back.
    FT_Outline_Translate(&outline, FT_Pos(look.shift * unit) - heavier / 2, -FT_Pos(lower * unit) - heavier / 2);

    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    // Each of the two blur passes reaches out by the radius, and the extra pixel leaves room for
    // rounding the outline. Outline 2 and blur 3 give a border of 9.
    const float border = look.outline + 2 * look.blur + (look.outline > 0 ? 1.0f : 0.0f);
    const float left = std::floor(float(box.xMin) / unit - border), right = std::ceil(float(box.xMax) / unit + border);
    const float bottom = std::floor(float(box.yMin) / unit - border), top = std::ceil(float(box.yMax) / unit + border);
    const float max = 4 * look.size + 2 * border + 4;
    // The negated form also rejects NaN. The upper bound keeps a glyph with a wild box from taking
    // huge memory: at size 20 without a border it is 84 pixels.
    if (!(right > left && top > bottom && right - left < max && top - bottom < max)) return {};

    GlyphImage image{.left = int(left), .top = int(top), .width = int(right - left), .height = int(top - bottom)};
    const int width = image.width * fine, height = image.height * fine;
    // The cover has the finer grid's size until smaller() reduces it. Without an outline, fine is
    // 1 and the sizes agree from the start.
    image.cover.resize(std::size_t(width) * height);
    FT_Bitmap bitmap{};
    bitmap.width = unsigned(width);
    bitmap.rows = unsigned(height);
    bitmap.pitch = width;
    bitmap.buffer = image.cover.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    // The library takes the origin as the bitmap's lower left corner, so the box is moved there.
    // The positive pitch puts the top row first.
    FT_Outline_Translate(&outline, -FT_Pos(left * unit), -FT_Pos(bottom * unit));
    if (FT_Outline_Get_Bitmap(library_, &outline, &bitmap) != 0) return {};

    if (look.outline > 0) {
        spread(image.cover, width, look.outline * float(fine));
        image.cover = smaller(image.cover, image.width, image.height, fine);
    }
    // The blur comes last, as its radius counts pixels of the final image and not of the finer
    // grid.
    if (int radius = int(std::lround(look.blur)); radius > 0) blur(image.cover, image.width, image.height, radius);
    return image;
}

}  // namespace engine
