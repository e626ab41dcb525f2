#include "content/maps/Land.h"

namespace content::maps {

namespace {

struct Slab {
    float gap, left, right;  // distance to the nearest joint, lit rim and shaded rim
    float own;               // a random number for each stone, 0..1
};

// Slabs lie at an angle to the picture.
Slab slabAt(float x, float y, std::uint32_t seed, float crooked) {
    const float cs = std::cos(0.5f), sn = std::sin(0.5f), width = 78, depth = 54;
    const float gx = x + (noise(x / 23, y / 23, seed) - 0.5f) * crooked,
                gy = y / groundScale + (noise(x / 21, y / 17, seed + 1) - 0.5f) * crooked;
    const float across = (gx * sn + gy * cs) / depth;
    const int row = int(std::floor(across));
    const float along = (gx * cs - gy * sn) / width + 0.5f * (row & 1) + 0.2f * speck(row, 0, seed);
    const int column = int(std::floor(along));
    const float u = (along - column) * width, v = (across - row) * depth;
    return {std::min({u, width - u, v, depth - v}), std::min(u, v), std::min(width - u, depth - v),
            speck(column, row, seed + 3)};
}

// How much of the inlay shows at a place of a medallion of radius 1: rings, eight signs of three bars, a lotus.
float inlay(float x, float y, float pixel) {
    const float r = std::sqrt(x * x + y * y), angle = std::atan2(y, x) + 3.14159f;
    const auto ring = [&](float at, float half) { return smooth(half + pixel, half - pixel, std::fabs(r - at)); };
    float ink = std::max({ring(0.97f, 0.018f), ring(0.90f, 0.008f), ring(0.58f, 0.012f)});
    const float part = angle / 0.785398f, off = (part - std::floor(part) - 0.5f) * 0.785398f * r;
    const int sign = int(part) & 7;
    for (int bar = 0; bar < 3; ++bar) {
        const float high = ring(0.67f + 0.075f * bar, 0.020f),
                    wide = smooth(0.17f + pixel, 0.17f - pixel, std::fabs(off));
        const float split = sign >> bar & 1 ? smooth(0.022f - pixel, 0.022f + pixel, std::fabs(off)) : 1;
        ink = std::max(ink, high * wide * split);
    }
    for (int layer = 0; layer < 2; ++layer) {
        const float petal = std::fabs(std::sin((angle + layer * 0.3927f) * 4)),
                    edge = (layer ? 0.34f : 0.5f) * (0.62f + 0.38f * std::sqrt(petal));
        ink = std::max(ink, smooth(0.013f + pixel, 0.013f - pixel, std::fabs(r - edge)));
    }
    return std::max(ink, smooth(0.09f + pixel, 0.09f - pixel, r));
}

void paintSlabs(const Land& land, Canvas& c, std::uint32_t seed) {
    const Palette& colours = land.colours;
    const float kerb = 22, kerbStone = 84;
    for (int y = 0; y < c.height; ++y)
        for (int x = 0; x < c.width; ++x) {
            const float fx = float(x), fy = float(y), distance = land.paving.at(fx, fy);
            if (distance < -4) continue;
            const float edge = distance + (noise(fx / 30, fy / 30, seed + 9) - 0.5f) * 5;
            if (edge < 0) continue;
            Slab slab = slabAt(fx, fy, seed, colours.grass > 0 ? 4 : 1.2f);  // floors of halls are cut exactly
            const float worn = clouds(fx / 150, fy / 100, seed + 5), grain = noise(fx / 17, fy / 5, seed + 6);
            float tone = 0.35f + 0.55f * worn + 0.12f * (grain - 0.5f);
            if (edge < kerb) {
                // Long stones frame the floor; some are missing.
                float run = fx / kerbStone, nearest = 60;
                for (const auto& floor : land.floors) {
                    const float away = distanceTo(floor, true, {fx, fy});
                    if (away >= nearest) continue;
                    nearest = away;
                    run = walkedTo(floor, true, {fx, fy}) / kerbStone;
                }
                const int stone = int(std::floor(run));
                const float u = (run - stone) * kerbStone;
                slab = {std::min({u, kerbStone - u, edge, kerb - edge}), 9, 9, speck(stone, 5, seed)};
                if (slab.own < 0.07f && colours.grass > 0.3f) continue;
                tone += 0.3f;
            } else slab.gap = std::min(slab.gap, edge - kerb);
            Colour stone = mix(colours.stoneDark, colours.stoneLight, clamp01(tone + 0.22f * (slab.own - 0.5f)));
            // The upper left rim of each slab is lit, the lower right one is shaded.
            stone = shaded(stone, 1 + 0.09f * smooth(9, 3, slab.left) - 0.12f * smooth(9, 2, slab.right));
            const float mossy = colours.grass * 0.7f * smooth(0.56f, 0.72f, clouds(fx / 90, fy / 60, seed + 8));
            c.blend(x, y, mix(mix(colours.joint, colours.deep, mossy), stone, smooth(0.8f, 3.f, slab.gap)),
                    smooth(0, 3, edge) * 0.95f);
        }
}

void paintMedallion(const Palette& colours, const Item& item, Canvas& c, std::uint32_t seed) {
    const Vec2 at = item.points[0];
    const float r = item.number(0, 200);
    const Colour metal = item.name(0, "") == "jade"   ? rgb(0x8fe3b5)
                         : item.name(0, "") == "gold" ? rgb(0xf1cf86)
                                                      : mix(colours.stoneDark, rgb(0x8a5a24), 0.4f);
    for (int y = std::max(0, int(at.y - r * groundScale)); y < std::min(c.height, int(at.y + r * groundScale)); ++y)
        for (int x = std::max(0, int(at.x - r)); x < std::min(c.width, int(at.x + r)); ++x) {
            const float u = (x - at.x) / r, v = (y - at.y) / r / groundScale, d = u * u + v * v;
            if (d > 1) continue;
            // One smooth disc of stone, then the inlay, rubbed off in places.
            const float worn = clouds(x / 60.f, y / 40.f, seed + 12);
            c.blend(x, y, mix(colours.stoneDark, colours.stoneLight, 0.25f + 0.6f * worn), 0.86f * smooth(1, 0.97f, d));
            c.blend(x, y, metal, inlay(u, v, 1.2f / r) * (0.45f + 0.5f * smooth(0.3f, 0.55f, worn)));
        }
}

void paintCarpet(const Item& item, Canvas& c, std::uint32_t seed) {
    const Vec2 at = item.points[0], d = item.points[1] - at;
    const float length = d.length(), half = item.number(0, 150) / 2;
    for (int y = 0; y < c.height; ++y)
        for (int x = 0; x < c.width; ++x) {
            const float along = ((x - at.x) * d.x + (y - at.y) * d.y) / length,
                        off = std::fabs((x - at.x) * d.y - (y - at.y) * d.x) / length;
            const float in =
                std::min({half - off, along, length - along}) + (noise(x / 12.f, y / 12.f, seed + 14) - 0.5f) * 0.8f;
            if (in < 0) continue;
            const float weave =
                0.9f + 0.16f * noise(x / 40.f, y / 26.f, seed + 15) + 0.06f * noise(x / 2.f, y / 9.f, seed + 16);
            const auto band = [&](float from, float to) {
                return smooth(from - 0.8f, from + 0.8f, in) * smooth(to + 0.8f, to - 0.8f, in);
            };
            Colour cloth = mix(rgb(0x6a1a22), rgb(0x962b2b), smooth(8, 10, in));
            cloth = mix(cloth, rgb(0xdca552), std::max(band(9, 15), band(20, 23)));
            c.blend(x, y, shaded(cloth, weave), smooth(0, 2, in) * 0.96f);
        }
}

}

void Land::paintPaving(Canvas& c) const {
    const std::uint32_t seed = recipe.seed + 50;
    paintSlabs(*this, c, seed);
    for (const Item& item : recipe.items) {
        if (item.kind == "medallion" && !item.points.empty()) paintMedallion(colours, item, c, seed);
        if (item.kind == "carpet" && item.points.size() > 1) paintCarpet(item, c, seed);
    }
}

}
