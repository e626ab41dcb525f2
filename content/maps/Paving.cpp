/*
 * Paints stone floors, then the medallions and carpets that lie on them. For each pixel,
 * paintSlab() takes the distance to the floor's edge and asks kerbAt() near the edge or slabAt()
 * further in. Both answer with a Slab, so the same steps shade either kind of stone and fill its
 * joints. Patterns come from the seed and the place alone, which makes them the same each time.
 */
#include "content/maps/Land.h"

namespace content::maps {

namespace {

// What is random in a floor: each adds its number to the floor's seed.
enum Randomness : std::uint32_t {
    // Names without a number count on from the one before: crookedAlong is 1, grain is 6, threads
    // is 16. A name put in between can shift those after it and so change how existing maps look.
    crookedAcross,
    crookedAlong,
    ownTone = 3,
    wear = 5,
    grain,
    moss = 8,
    ragged,
    rubbedInlay = 12,
    carpetEdge = 14,
    carpetFolds,
    threads
};

struct Slab {
    float gap, left, right;  // distance to the nearest joint, lit rim and shaded rim
    float own;               // a random number for each stone, 0..1
};

// Slabs lie at an angle to the picture.
Slab slabAt(float x, float y, std::uint32_t seed, float crooked) {
    const float cos = std::cos(0.5f), sin = std::sin(0.5f), width = 78, depth = 54;
    const float gx = x + (noise(x / 23, y / 23, seed + crookedAcross) - 0.5f) * crooked;
    // Dividing by groundScale undoes the flattening of the ground, so the slabs are measured as if
    // seen from above.
    const float gy = y / groundScale + (noise(x / 21, y / 17, seed + crookedAlong) - 0.5f) * crooked;
    const float across = (gx * sin + gy * cos) / depth;
    const int row = int(std::floor(across));
    // Odd rows move by half a stone, and each row by up to a fifth more, so joints don't line up.
    // floor() and the & keep this right for negative rows too.
    const float along = (gx * cos - gy * sin) / width + 0.5f * (row & 1) + 0.2f * speck(row, 0, seed);
    const int column = int(std::floor(along));
    const float u = (along - column) * width, v = (across - row) * depth;
    // With u = 10 and v = 20 the sides are 10, 68, 20 and 34 away: the gap is 10, the lit rim 10
    // and the shaded rim 34.
    return {std::min({u, width - u, v, depth - v}), std::min(u, v), std::min(width - u, depth - v),
            speck(column, row, seed + ownTone)};
}

constexpr float kerbWidth = 22, kerbLength = 84;

// How much of the inlay shows at a place of a medallion of radius 1: rings, eight signs of three bars, a lotus.
float inlay(float x, float y, float pixel) {
    const float r = std::sqrt(x * x + y * y), angle = std::atan2(y, x) + pi;
    const auto ring = [&](float at, float half) { return smooth(half + pixel, half - pixel, std::fabs(r - at)); };
    float ink = std::max({ring(0.97f, 0.018f), ring(0.90f, 0.008f), ring(0.58f, 0.012f)});
    constexpr float eighth = fullTurn / 8;
    // `off` is the distance along the arc from the middle of an eighth, so bars keep their width
    // at any radius. At the full turn `part` can reach 8, which the & 7 below brings back to 0.
    const float part = angle / eighth, off = (part - std::floor(part) - 0.5f) * eighth * r;
    const int sign = int(part) & 7;
    for (int bar = 0; bar < 3; ++bar) {
        const float high = ring(0.67f + 0.075f * bar, 0.020f);
        const float wide = smooth(0.17f + pixel, 0.17f - pixel, std::fabs(off));
        // The bits of `sign` say which bars are split in the middle: 5 is binary 101, so bars 0
        // and 2 are split and bar 1 is whole. That makes eight different signs.
        const float split = sign >> bar & 1 ? smooth(0.022f - pixel, 0.022f + pixel, std::fabs(off)) : 1;
        ink = std::max(ink, high * wide * split);
    }
    for (int layer = 0; layer < 2; ++layer) {
        // The absolute sine has eight humps in a full turn, one for each petal. The second layer
        // is smaller and turned by half a petal, so its tips show between those of the first.
        const float petal = std::fabs(std::sin((angle + layer * eighth / 2) * 4));
        const float edge = (layer ? 0.34f : 0.5f) * (0.62f + 0.38f * std::sqrt(petal));
        ink = std::max(ink, smooth(0.013f + pixel, 0.013f - pixel, std::fabs(r - edge)));
    }
    return std::max(ink, smooth(0.09f + pixel, 0.09f - pixel, r));
}

// Long stones frame a floor. `edge`: the distance to its outer edge.
Slab kerbAt(const Land& land, float x, float y, float edge, std::uint32_t seed) {
    // Counts stones along the nearest outline less than 60 pixels away, so they follow its bends.
    // Where there is none, as along a road, they are counted by x.
    float along = x / kerbLength, nearest = 60;
    for (const auto& floor : land.floors) {
        const float away = distanceTo(floor, true, {x, y});
        if (away >= nearest) continue;
        nearest = away;
        along = walkedTo(floor, true, {x, y}) / kerbLength;
    }
    const int stone = int(std::floor(along));
    const float u = (along - stone) * kerbLength;
    // The gap also counts the outer edge and the inner border of the kerb. A distance of 9 is
    // where the shading of rims ends, so kerbstones get none.
    return {std::min({u, kerbLength - u, edge, kerbWidth - edge}), 9, 9, speck(stone, 5, seed)};
}

void paintSlab(const Land& land, Raster& canvas, int x, int y, std::uint32_t seed) {
    const Palette& colours = land.colours;
    const float fx = float(x), fy = float(y), distance = land.paving.at(fx, fy);
    // The ragged edge moves by 2.5 pixels at most, so pixels beyond -4 can be left out before the
    // costly noise.
    if (distance < -4) return;
    const float edge = distance + (noise(fx / 30, fy / 30, seed + ragged) - 0.5f) * 5;
    if (edge < 0) return;
    const float worn = clouds(fx / 150, fy / 100, seed + wear), grainy = noise(fx / 17, fy / 5, seed + grain);
    float tone = 0.35f + 0.55f * worn + 0.12f * (grainy - 0.5f);
    Slab slab;
    if (edge < kerbWidth) {
        slab = kerbAt(land, fx, fy, edge, seed);
        // The number belongs to the whole stone, so about 7% of the kerbstones drop out entirely
        // and the ground shows through.
        if (slab.own < 0.07f && colours.grass > 0.3f) return;  // missing
        tone += 0.3f;
    } else {
        slab = slabAt(fx, fy, seed, colours.isCave ? 1.2f : 4);  // floors of halls are cut exactly
        // Leaves a joint where the slabs meet the kerb, even in the middle of a slab.
        slab.gap = std::min(slab.gap, edge - kerbWidth);
    }
    Ink stone = mix(colours.stoneDark, colours.stoneLight, clamp01(tone + 0.22f * (slab.own - 0.5f)));
    // The upper left rim of each slab is lit, the lower right one is shaded.
    stone = shaded(stone, 1 + 0.09f * smooth(9, 3, slab.left) - 0.12f * smooth(9, 2, slab.right));
    const float mossy = colours.grass * 0.7f * smooth(0.56f, 0.72f, clouds(fx / 90, fy / 60, seed + moss));
    // Below a gap of 0.8 pixels there is just joint, from 3 pixels on just stone. Moss colours the
    // joints, not the stones.
    canvas.blend(x, y, mix(mix(colours.joint, colours.deep, mossy), stone, smooth(0.8f, 3.f, slab.gap)),
                 smooth(0, 3, edge) * 0.95f);
}

// Without a word, a medallion is of dark bronze, in the colour of the stones.
const Tint metals[] = {{"jade", inkOf(colors::jadeLit)}, {"gold", inkOf(colors::goldLit)}, {"red", rgb(0xb8402f)}};

void paintMedallion(const Palette& colours, const Item& item, Raster& canvas, std::uint32_t seed) {
    const Vec2 at = item.points[0];
    const float radius = item.number(0, 200), high = radius * groundScale;
    const Ink metal =
        item.names.empty() ? mix(colours.stoneDark, inkOf(colors::goldDeep), 0.4f) : item.word(metals, "").colour;
    for (int y = std::max(0, int(at.y - high)); y < std::min(canvas.height, int(at.y + high)); ++y) {
        for (int x = std::max(0, int(at.x - radius)); x < std::min(canvas.width, int(at.x + radius)); ++x) {
            // Turns the flattened oval into a circle of radius 1, the measure inlay() works in;
            // 1.2 pixels become 1.2 / radius there.
            const float u = (x - at.x) / radius, v = (y - at.y) / radius / groundScale, squared = u * u + v * v;
            if (squared > 1) continue;
            // One smooth disc of stone, then the inlay, rubbed off in places.
            const float worn = clouds(x / 60.f, y / 40.f, seed + rubbedInlay);
            canvas.blend(x, y, mix(colours.stoneDark, colours.stoneLight, 0.25f + 0.6f * worn),
                         0.86f * smooth(1, 0.97f, squared));
            canvas.blend(x, y, metal, inlay(u, v, 1.2f / radius) * (0.45f + 0.5f * smooth(0.3f, 0.55f, worn)));
        }
    }
}

void paintCarpet(const Item& item, Raster& canvas, std::uint32_t seed) {
    const Vec2 from = item.points[0], way = item.points[1] - from;
    const float length = way.length(), half = item.number(0, 150) / 2;
    for (int y = 0; y < canvas.height; ++y) {
        for (int x = 0; x < canvas.width; ++x) {
            // `along` is the way walked from the first point and `off` the distance sideways, so
            // the two points must differ. From (0, 0) to (100, 0), pixel (30, 20) has along 30 and
            // off 20; with a width of 150, `inside` is min(55, 30, 70) = 30 before the noise.
            const float along = ((x - from.x) * way.x + (y - from.y) * way.y) / length;
            const float off = std::fabs((x - from.x) * way.y - (y - from.y) * way.x) / length;
            const float inside = std::min({half - off, along, length - along}) +
                                 (noise(x / 12.f, y / 12.f, seed + carpetEdge) - 0.5f) * 0.8f;
            if (inside < 0) continue;
            const float weave = 0.9f + 0.16f * noise(x / 40.f, y / 26.f, seed + carpetFolds) +
                                0.06f * noise(x / 2.f, y / 9.f, seed + threads);
            // A stripe with soft edges, measured inwards from the nearest edge, so it runs around
            // the ends of the carpet as well.
            const auto band = [&](float begin, float end) {
                return smooth(begin - 0.8f, begin + 0.8f, inside) * smooth(end + 0.8f, end - 0.8f, inside);
            };
            Ink cloth = mix(rgb(0x6a1a22), rgb(0x962b2b), smooth(8, 10, inside));
            cloth = mix(cloth, rgb(0xdca552), std::max(band(9, 15), band(20, 23)));
            canvas.blend(x, y, shaded(cloth, weave), smooth(0, 2, inside) * 0.96f);
        }
    }
}

}

void Land::paintPaving(Raster& canvas) const {
    const std::uint32_t seed = recipe.seed + 50;
    for (int y = 0; y < canvas.height; ++y) {
        for (int x = 0; x < canvas.width; ++x) paintSlab(*this, canvas, x, y, seed);
    }
    // Follows the order of the recipe, so a later piece covers an earlier one.
    for (const Item& item : recipe.items) {
        if (item.kind == "medallion") paintMedallion(colours, item, canvas, seed);
        if (item.kind == "carpet") paintCarpet(item, canvas, seed);
    }
}

}
