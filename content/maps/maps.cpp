// map/<id>/: the painted map cut into tiles, a small picture of the whole, and its walk grid.
#include "content/builder/Kind.h"
#include "content/maps/Painting.h"
#include "content/shared/Image.h"
#include "platform/base/PackageFile.h"
#include "platform/formats/Paths.h"
#include "platform/formats/Pictures.h"

#include <filesystem>

namespace content::maps {

namespace {

constexpr int tileSize = 256;

// Coordinates outside the picture are clamped, so the nearest edge pixel is repeated. The result
// starts as 255 and shifts in three channels, which leaves full opacity in the top byte and
// colour[0] right below it.
std::uint32_t pixelOf(const Raster& picture, int x, int y) {
    const Ink& colour = picture.at(std::clamp(x, 0, picture.width - 1), std::clamp(y, 0, picture.height - 1));
    std::uint32_t pixel = 255;
    for (int i = 0; i < 3; ++i) pixel = pixel << 8 | byteOf(colour[i]);
    return pixel;
}

// The area may reach beyond the picture on any side; pixelOf fills that part with the edge
// colours, so callers needn't clip.
Image cut(const Raster& picture, int left, int top, int width, int height) {
    Image image(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) image.row(y)[x] = pixelOf(picture, left + x, top + y);
    }
    return image;
}

// Puts alpha in the top byte and multiplies each colour by it; the pixel's own alpha is dropped. A
// channel of 200 at alpha 127 becomes 200 * 127 / 255 = 99.
std::uint32_t faded(std::uint32_t pixel, std::uint32_t alpha) {
    std::uint32_t result = alpha;
    for (int shift : {16, 8, 0}) result = result << 8 | (pixel >> shift & 255) * alpha / 255;
    return result;
}

// A part of the painting in half its size, with a soft edge: a far place, seen through clouds.
Image glimpse(const Raster& halved, const Item& item) {
    constexpr float opaque = 0.62f;  // up to this share of the way from the middle to the edge
    // Size and centre are given in pixels of the full painting, so both are halved to match
    // `halved`: the default 640 x 480 becomes 320 x 240.
    const int width = int(item.number(0, 640)) / 2, height = int(item.number(1, 480)) / 2;
    const int left = int(item.points[0].x) / 2 - width / 2, top = int(item.points[0].y) / 2 - height / 2;
    Image image = cut(halved, left, top, width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Both run from -1 to almost 1 whatever the size, so the fade follows an ellipse. A
            // corner is about 1.41 from the middle, and 1 - 1.41 is below 0, where the fade
            // begins.
            const float across = 2 * float(x) / float(width) - 1, down = 2 * float(y) / float(height) - 1;
            const float edge = smooth(0, 1 - opaque, 1 - std::sqrt(across * across + down * down));
            std::uint32_t& pixel = image.row(y)[x];
            pixel = faded(pixel, std::uint32_t(edge * 255));
        }
    }
    return image;
}

// A part of the painting as a window's background.
Image view(const Raster& picture, const Item& item) {
    const int width = int(item.number(0, 1280)), height = int(item.number(1, 720));
    const int left = int(item.points[0].x) - width / 2, top = int(item.points[0].y) - height / 2;
    // At least 1, because it divides below.
    const int times = std::max(1, int(item.number(2, 1)));
    if (times == 1) return cut(picture, left, top, width, height);
    // The whole painting is shrunk first, so place and size must shrink by the same factor: 1280 x
    // 720 with 2 gives 640 x 360 pixels of the same part.
    return cut(shrunk(picture, times), left / times, top / times, width / times, height / times);
}

void writeTiles(Work& work, const Recipe& recipe, const Raster& picture) {
    // Row 1 is the lowest, and may reach below the picture.
    const int rows = (recipe.height + tileSize - 1) / tileSize, columns = (recipe.width + tileSize - 1) / tileSize;
    for (int row = 1; row <= rows; ++row) {
        for (int column = 1; column <= columns; ++column) {
            const std::string file = paths::mapTile(recipe.id, column, row);
            PackedSprite sprite{.sheet = {.width = tileSize, .height = tileSize}};
            sprite.sheet.frames.push_back({.name = std::filesystem::path(file).stem(),
                                           .width = tileSize,
                                           .height = tileSize,
                                           .size = {tileSize, tileSize}});
            // Rows count upwards but y downwards, hence the reversal. A height of 615 gives (615 +
            // 255) / 256 = 3 rows: row 3 starts at 0, row 1 at 512, and from 615 on it repeats the
            // last painted line.
            const int left = (column - 1) * tileSize, top = (rows - row) * tileSize;
            sprite.image = jpeg(cut(picture, left, top, tileSize, tileSize), 88);
            work.write(file, packed(sprite));
        }
    }
}

void makeMap(Work& work, const std::string& file) {
    const Recipe recipe = readRecipe(work.lines(file));
    // The id goes into the output paths, so a map without one stops before anything is painted or
    // written.
    if (recipe.id <= 0) throw SourceError(file, 0, "the map has no id");
    const PaintedMap map = paintMap(recipe);
    work.write(paths::mapGround(recipe.id), packed(map.record));
    const Raster small = shrunk(map.picture, 4);
    work.write(paths::mapPicture(recipe.id), jpeg(cut(small, 0, 0, small.width, small.height), 80));
    for (const Item& item : recipe.items) {
        if (item.kind == "view")
            work.write(paths::mapView(recipe.id, item.name(0, "view")), jpeg(view(map.picture, item), 90));
        if (item.kind == "glimpse")
            work.write(item.name(0, paths::mapFile(recipe.id, "glimpse")) + ".png",
                       png(glimpse(shrunk(map.picture, 2), item)));
    }
    writeTiles(work, recipe, map.picture);
}

// Each job keeps its own copy of the file name, since it outlives the list in `plan`.
AddKind maps{{.name = "maps", .plan = [](Project& project) {
    std::vector<Job> jobs;
    for (const std::string& file : project.files(".map"))
        jobs.push_back({.name = file, .seconds = 8, .work = [file](Work& work) { makeMap(work, file); }});
    return jobs;
}}};

}

}
