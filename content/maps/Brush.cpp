#include "content/maps/Brush.h"
#include <cstdio>

namespace content::maps {

float speck(int x, int y, std::uint32_t seed) {
    std::uint32_t h = std::uint32_t(x) * 374761393u + std::uint32_t(y) * 668265263u + seed * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    h = (h ^ (h >> 16)) * 2654435761u;
    return float(h >> 8) / 16777216.f;
}

float noise(float x, float y, std::uint32_t seed) {
    const float fx = std::floor(x), fy = std::floor(y);
    const int ix = int(fx), iy = int(fy);
    float u = x - fx, v = y - fy;
    u = u * u * (3 - 2 * u), v = v * v * (3 - 2 * v);
    const float a = speck(ix, iy, seed), b = speck(ix + 1, iy, seed);
    const float c = speck(ix, iy + 1, seed), d = speck(ix + 1, iy + 1, seed);
    return a + (b - a) * u + (c - a + (a - b - c + d) * u) * v;
}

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
        for (int k = 0; k < kinds; ++k)
            for (int j = 0; j < width; ++j)
                for (int i = 0; i < length; ++i) {
                    const float u = (i + 0.5f) / length * 2 - 1, v = (j + 0.5f) / width * 2 - 1;
                    const float hair = noise(j * 0.45f, k * 9.f, 5), end = 0.62f + 0.36f * noise(j * 0.3f, k * 7.f, 8);
                    const float streak = 0.45f + 0.55f * noise(i * 0.06f + hair * 3, j * 0.55f, 40 + k);
                    const float round = std::sqrt(std::max(0.f, 1 - v * v));
                    const float along = 1 - smooth(end * round - 0.3f, end * round + 0.02f, std::fabs(u));
                    print[k][j][i] = along * streak * smooth(1, 0.7f, std::fabs(v));
                }
    }
};
const BrushPrints brushes;

struct Box {
    int x0, y0, x1, y1;
};
Box boxAround(const Canvas& c, Vec2 at, float rx, float ry) {
    return {std::max(0, int(at.x - rx)), std::max(0, int(at.y - ry)), std::min(c.width - 1, int(at.x + rx) + 1),
            std::min(c.height - 1, int(at.y + ry) + 1)};
}

}

void bristle(Canvas& c, Vec2 at, float length, float width, float angle, Colour colour, float strength, int kind) {
    const float cs = std::cos(angle), sn = std::sin(angle), hl = length / 2, hw = width / 2;
    const Box b = boxAround(c, at, std::fabs(cs) * hl + std::fabs(sn) * hw, std::fabs(sn) * hl + std::fabs(cs) * hw);
    const auto& print = brushes.print[kind & 7];
    const float su = BrushPrints::length / length, sv = BrushPrints::width / width;
    for (int y = b.y0; y <= b.y1; ++y) {
        const float dy = y + 0.5f - at.y;
        for (int x = b.x0; x <= b.x1; ++x) {
            const float dx = x + 0.5f - at.x;
            const float u = (dx * cs + dy * sn + hl) * su - 0.5f, v = (dy * cs - dx * sn + hw) * sv - 0.5f;
            if (u < 0 || v < 0 || u >= BrushPrints::length - 1 || v >= BrushPrints::width - 1) continue;
            const int i = int(u), j = int(v);
            const float fu = u - i, fv = v - j;
            const float top = print[j][i] + (print[j][i + 1] - print[j][i]) * fu;
            const float low = print[j + 1][i] + (print[j + 1][i + 1] - print[j + 1][i]) * fu;
            c.blend(x, y, colour, (top + (low - top) * fv) * strength);
        }
    }
}

void leaf(Canvas& c, Vec2 at, float length, float width, float angle, Colour colour, float strength) {
    const float cs = std::cos(angle), sn = std::sin(angle), hl = length / 2, hw = width / 2;
    const Box b =
        boxAround(c, at, std::fabs(cs) * hl + std::fabs(sn) * hw + 1, std::fabs(sn) * hl + std::fabs(cs) * hw + 1);
    for (int y = b.y0; y <= b.y1; ++y) {
        const float dy = y + 0.5f - at.y;
        for (int x = b.x0; x <= b.x1; ++x) {
            const float dx = x + 0.5f - at.x;
            const float u = (dx * cs + dy * sn) / hl, v = std::fabs(dy * cs - dx * sn);
            const float cover = hw * (1 - u * u) - v + 0.5f;
            if (cover > 0) c.blend(x, y, colour, std::min(1.f, cover) * strength);
        }
    }
}

void dot(Canvas& c, Vec2 at, float rx, float ry, Colour colour, float strength, float soft) {
    const Box b = boxAround(c, at, rx + 1, ry + 1);
    const float edge = std::max(soft, 1 / std::min(rx, ry));
    for (int y = b.y0; y <= b.y1; ++y)
        for (int x = b.x0; x <= b.x1; ++x) {
            const float u = (x + 0.5f - at.x) / rx, v = (y + 0.5f - at.y) / ry, d = u * u + v * v;
            if (d >= 1) continue;
            const float t = std::min(1.f, (1 - std::sqrt(d)) / edge);
            c.blend(x, y, colour, t * t * (3 - 2 * t) * strength);
        }
}

void line(Canvas& c, Vec2 a, Vec2 b, float wa, float wb, Colour colour, float strength) {
    const Vec2 d = b - a;
    const float len2 = std::max(1e-4f, d.x * d.x + d.y * d.y), w = std::max(wa, wb) / 2 + 1;
    const int x0 = std::max(0, int(std::min(a.x, b.x) - w)),
              x1 = std::min(c.width - 1, int(std::max(a.x, b.x) + w) + 1);
    const int y0 = std::max(0, int(std::min(a.y, b.y) - w)),
              y1 = std::min(c.height - 1, int(std::max(a.y, b.y) + w) + 1);
    for (int y = y0; y <= y1; ++y)
        for (int x = x0; x <= x1; ++x) {
            const Vec2 p{x + 0.5f - a.x, y + 0.5f - a.y};
            const float t = clamp01((p.x * d.x + p.y * d.y) / len2);
            const float cover = (wa + (wb - wa) * t) / 2 - (p - d * t).length() + 0.5f;
            if (cover > 0) c.blend(x, y, colour, std::min(1.f, cover) * strength);
        }
}

Canvas shrunk(const Canvas& c, int f) {
    Canvas out(c.width / f, c.height / f);
    for (int y = 0; y < out.height; ++y)
        for (int x = 0; x < out.width; ++x) {
            Colour sum{};
            for (int j = 0; j < f; ++j)
                for (int i = 0; i < f; ++i) sum += c.at(x * f + i, y * f + j);
            out.at(x, y) = sum * (1.f / (f * f));
        }
    return out;
}

}
