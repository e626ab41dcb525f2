// map/<id>/: the painted map cut into tiles, a small picture of the whole, and its walk grid.
#include "content/builder/Kind.h"
#include "content/maps/Painting.h"
#include "content/shared/Image.h"
#include "platform/base/PackageFile.h"
#include "platform/formats/Pictures.h"

namespace content::maps {

namespace {

constexpr int tile = 256;

std::uint32_t pixelOf(const Canvas& picture, int x, int y) {
    const Colour& colour = picture.at(std::clamp(x, 0, picture.width - 1), std::clamp(y, 0, picture.height - 1));
    std::uint32_t pixel = 255;
    for (int i = 0; i < 3; ++i) pixel = pixel << 8 | byteOf(colour[i]);
    return pixel;
}

Image cut(const Canvas& picture, int left, int top, int width, int height) {
    Image image(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) image.row(y)[x] = pixelOf(picture, left + x, top + y);
    return image;
}

// A part of the painting in half its size, with a soft edge: a far place, seen through clouds.
Image glimpse(const Canvas& halved, const Item& item) {
    constexpr float opaque = 0.62f;  // up to this share of the way from the middle to the edge
    const int width = int(item.number(0, 640)) / 2, height = int(item.number(1, 480)) / 2;
    const int left = int(item.points[0].x) / 2 - width / 2, top = int(item.points[0].y) / 2 - height / 2;
    Image image = cut(halved, left, top, width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float across = 2 * float(x) / float(width) - 1, down = 2 * float(y) / float(height) - 1;
            const float edge = clamp01((1 - std::sqrt(across * across + down * down)) / (1 - opaque));
            const auto alpha = std::uint32_t(edge * edge * (3 - 2 * edge) * 255);
            std::uint32_t& pixel = image.row(y)[x];
            std::uint32_t faded = alpha;
            for (int shift : {16, 8, 0}) faded = faded << 8 | (pixel >> shift & 255) * alpha / 255;
            pixel = faded;
        }
    return image;
}

void makeMap(Work& work, const std::string& file) {
    const Recipe recipe = readRecipe(work.lines(file));
    if (recipe.id <= 0) throw SourceError(file, 0, "the map has no id");
    const std::string id = std::to_string(recipe.id), folder = "map/" + id + "/";
    const PaintedMap map = paintMap(recipe);
    work.write(folder + id + ".m", packed(map.record));

    const Canvas small = shrunk(map.picture, 4);
    work.write(folder + id + ".jpg", jpeg(cut(small, 0, 0, small.width, small.height), 80));

    for (const Item& view : recipe.items) {
        if (view.kind != "view") continue;
        const int width = int(view.number(0, 1280)), height = int(view.number(1, 720));
        const int left = int(view.points[0].x) - width / 2, top = int(view.points[0].y) - height / 2;
        const int times = std::max(1, int(view.number(2, 1)));
        const Canvas picture = times == 1 ? map.picture : shrunk(map.picture, times);
        work.write(folder + view.name(0, "view") + ".jpg",
                   jpeg(cut(picture, left / times, top / times, width / times, height / times), 90));
    }

    for (const Item& item : recipe.items)
        if (item.kind == "glimpse")
            work.write(item.name(0, folder + "glimpse") + ".png", png(glimpse(shrunk(map.picture, 2), item)));

    // Row 1 is the lowest, and may reach below the picture.
    const int rows = (recipe.height + tile - 1) / tile, columns = (recipe.width + tile - 1) / tile;
    for (int row = 1; row <= rows; ++row)
        for (int column = 1; column <= columns; ++column) {
            const std::string name = "pic" + std::to_string(column) + "_" + std::to_string(row);
            PackedSprite sprite{.sheet = {.width = tile, .height = tile}};
            sprite.sheet.frames.push_back({.name = name, .width = tile, .height = tile, .size = {tile, tile}});
            sprite.image = jpeg(cut(map.picture, (column - 1) * tile, (rows - row) * tile, tile, tile), 88);
            work.write(folder + "front/" + name + ".csprite", packed(sprite));
        }
}

AddKind maps{{.name = "maps", .plan = [](Project& project) {
    std::vector<Job> jobs;
    for (const std::string& file : project.files(".map"))
        jobs.push_back({.name = file, .seconds = 8, .work = [file](Work& work) { makeMap(work, file); }});
    return jobs;
}}};

}

}
