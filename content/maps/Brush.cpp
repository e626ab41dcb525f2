/*
 * Paints brush strokes, leaves, dots and lines onto a raster, and shrinks a raster by averaging.
 * Each stroke visits only the pixels near it, works out how strongly it covers their middles and
 * blends the colour in. All irregularity comes from speck, a hash of place and seed, so equal
 * calls give equal pictures. noise and clouds build smooth patterns from it, and bristle uses
 * prints that are made from noise once.
 */
#include "content/maps/Brush.h"

namespace content::maps {

// Gives a value from 0 to just below 1. The arithmetic is unsigned, so overflow wraps in a defined
// way and negative places work too. The upper 24 bits fit a float exactly.
float speck(int x, int y, std::uint32_t seed) {
    std::uint32_t hash = std::uint32_t(x) * 374761393u + std::uint32_t(y) * 668265263u + seed * 2246822519u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    hash = (hash ^ (hash >> 16)) * 2654435761u;
    return float(hash >> 8) / 16777216.f;
}

float noise(float x, float y, std::uint32_t seed) {
    // floor and not a plain cast, which would round -0.5 to 0 and make the cells around zero
    // overlap.
    const float left = std::floor(x), top = std::floor(y);
    const int i = int(left), j = int(top);
    float u = x - left, v = y - top;
    // Flattens the curve at both ends, so neighbouring cells meet without a visible crease.
    u = u * u * (3 - 2 * u);
    v = v * v * (3 - 2 * v);
    const float a = speck(i, j, seed), b = speck(i + 1, j, seed);
    const float c = speck(i, j + 1, seed), d = speck(i + 1, j + 1, seed);
    return a + (b - a) * u + (c - a + (a - b - c + d) * u) * v;
}

// The weights add up to 1, which keeps the result between 0 and 1. The uneven factors keep the
// three grids from lining up.
float clouds(float x, float y, std::uint32_t seed) {
    return noise(x, y, seed) * 0.56f + noise(x * 2.1f, y * 2.1f, seed + 1) * 0.29f +
           noise(x * 4.3f, y * 4.3f, seed + 2) * 0.15f;
}

namespace {

// Prints of eight brushes: hairs of unequal length that leave streaks.
struct BrushPrints {
    static constexpr int kinds = 8, length = 96, width = 32;
    float print[kinds][width][length];

    BrushPrints() {
        for (int kind = 0; kind < kinds; ++kind) {
            for (int j = 0; j < width; ++j) {
                for (int i = 0; i < length; ++i) print[kind][j][i] = strengthAt(kind, j, i);
            }
        }
    }
    static float strengthAt(int kind, int j, int i) {
        const float u = (i + 0.5f) / length * 2 - 1, v = (j + 0.5f) / width * 2 - 1;
        // Both depend on the row and not on i, so a hair keeps its length, 0.62 to 0.98 of the
        // half print, and its shift all along.
        const float hair = noise(j * 0.45f, kind * 9.f, 5), end = 0.62f + 0.36f * noise(j * 0.3f, kind * 7.f, 8);
        // Changes slowly along the hair and quickly across it, which makes streaks instead of
        // spots.
        const float streak = 0.45f + 0.55f * noise(i * 0.06f + hair * 3, j * 0.55f, 40 + kind);
        const float round = std::sqrt(std::max(0.f, 1 - v * v));
        const float along = 1 - smooth(end * round - 0.3f, end * round + 0.02f, std::fabs(u));
        return along * streak * smooth(1, 0.7f, std::fabs(v));
    }
};
// Filled before main starts. Initialisers in other files must not call bristle, as the order
// between files isn't fixed.
const BrushPrints brushes;

// Visits the pixels of the canvas that are up to rx, ry from a place, with the way from there to the pixel's middle.
template <class Visit> void around(const Raster& canvas, Vec2 at, float rx, float ry, Visit visit) {
    // Clipped to the canvas, so visit gets only valid pixels; a place far outside gives an empty
    // loop.
    const int left = std::max(0, int(at.x - rx)), top = std::max(0, int(at.y - ry));
    const int right = std::min(canvas.width - 1, int(at.x + rx) + 1);
    const int bottom = std::min(canvas.height - 1, int(at.y + ry) + 1);
    for (int y = top; y <= bottom; ++y) {
        for (int x = left; x <= right; ++x) visit(x, y, Vec2{x + 0.5f - at.x, y + 0.5f - at.y});
    }
}

}

void bristle(Raster& canvas, Vec2 at, float length, float width, float angle, Ink colour, float strength, int kind) {
    const float cos = std::cos(angle), sin = std::sin(angle), halfLength = length / 2, halfWidth = width / 2;
    // Wraps any kind into the eight prints, negative ones included.
    const auto& print = brushes.print[kind & 7];
    const float uScale = BrushPrints::length / length, vScale = BrushPrints::width / width;
    // Half the size of the upright box around the turned stroke: 40x10 at a right angle reaches 5
    // sideways and 20 up and down.
    around(canvas, at, std::fabs(cos) * halfLength + std::fabs(sin) * halfWidth,
           std::fabs(sin) * halfLength + std::fabs(cos) * halfWidth, [&](int x, int y, Vec2 way) {
        // Turns the pixel back into the print's own directions. The half is taken off because the
        // print's values belong to the middles of its cells.
        const float u = (way.x * cos + way.y * sin + halfLength) * uScale - 0.5f;
        const float v = (way.y * cos - way.x * sin + halfWidth) * vScale - 0.5f;
        // The mix below also reads i + 1 and j + 1, so the last row and column can't be a starting
        // point.
        if (u < 0 || v < 0 || u >= BrushPrints::length - 1 || v >= BrushPrints::width - 1) return;
        const int i = int(u), j = int(v);
        const float right = u - i, down = v - j;
        const float top = print[j][i] + (print[j][i + 1] - print[j][i]) * right;
        const float low = print[j + 1][i] + (print[j + 1][i + 1] - print[j + 1][i]) * right;
        canvas.blend(x, y, colour, (top + (low - top) * down) * strength);
    });
}

void leaf(Raster& canvas, Vec2 at, float length, float width, float angle, Ink colour, float strength) {
    const float cos = std::cos(angle), sin = std::sin(angle), halfLength = length / 2, halfWidth = width / 2;
    around(canvas, at, std::fabs(cos) * halfLength + std::fabs(sin) * halfWidth + 1,
           std::fabs(sin) * halfLength + std::fabs(cos) * halfWidth + 1, [&](int x, int y, Vec2 way) {
        const float u = (way.x * cos + way.y * sin) / halfLength, v = std::fabs(way.y * cos - way.x * sin);
        // The outline narrows to points at u = -1 and 1; halfway to a tip, a half width of 4 has
        // become 3. The added 0.5 softens the edge over one pixel.
        const float cover = halfWidth * (1 - u * u) - v + 0.5f;
        if (cover > 0) canvas.blend(x, y, colour, std::min(1.f, cover) * strength);
    });
}

void dot(Raster& canvas, Vec2 at, float rx, float ry, Ink colour, float strength, float soft) {
    // The soft edge is at least one pixel wide, measured on the smaller radius: with 4 it is a
    // quarter of the way to the middle.
    const float edge = std::max(soft, 1 / std::min(rx, ry));
    around(canvas, at, rx + 1, ry + 1, [&](int x, int y, Vec2 way) {
        const float u = way.x / rx, v = way.y / ry, squared = u * u + v * v;
        if (squared >= 1) return;
        canvas.blend(x, y, colour, smooth(0, edge, 1 - std::sqrt(squared)) * strength);
    });
}

void line(Raster& canvas, Vec2 from, Vec2 to, float widthFrom, float widthTo, Ink colour, float strength) {
    const Vec2 way = to - from;
    // The lower limit avoids a division by zero if both ends are equal; the line is then a round
    // dot of widthFrom.
    const float squared = std::max(1e-4f, way.x * way.x + way.y * way.y), reach = std::max(widthFrom, widthTo) / 2 + 1;
    const int left = std::max(0, int(std::min(from.x, to.x) - reach));
    const int right = std::min(canvas.width - 1, int(std::max(from.x, to.x) + reach) + 1);
    const int top = std::max(0, int(std::min(from.y, to.y) - reach));
    const int bottom = std::min(canvas.height - 1, int(std::max(from.y, to.y) + reach) + 1);
    for (int y = top; y <= bottom; ++y) {
        for (int x = left; x <= right; ++x) {
            const Vec2 p{x + 0.5f - from.x, y + 0.5f - from.y};
            // The nearest point of the line, held between its ends, which makes them round.
            const float t = clamp01((p.x * way.x + p.y * way.y) / squared);
            // From width 2 to 6, the half width in the middle is 2, so a pixel 1.75 away is
            // covered by 0.75.
            const float cover = (widthFrom + (widthTo - widthFrom) * t) / 2 - (p - way * t).length() + 0.5f;
            if (cover > 0) canvas.blend(x, y, colour, std::min(1.f, cover) * strength);
        }
    }
}

Raster shrunk(const Raster& canvas, int factor) {
    // Rounds down: a width of 10 shrunk by 4 gives 2, and the last two columns are dropped.
    Raster result(canvas.width / factor, canvas.height / factor);
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            Ink sum{};
            for (int j = 0; j < factor; ++j) {
                for (int i = 0; i < factor; ++i) sum += canvas.at(x * factor + i, y * factor + j);
            }
            result.at(x, y) = sum * (1.f / (factor * factor));
        }
    }
    return result;
}

}
