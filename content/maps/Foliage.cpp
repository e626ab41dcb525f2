#include "content/maps/Plants.h"

namespace content::maps {

Foliage foliageOf(const std::string& kind, Dice& dice) {
    Foliage f;
    if (kind == "pine") f = {{rgb(0x1d3440), rgb(0x29505a), rgb(0x3d7660), rgb(0x6c9f66), rgb(0xb9cf85)}};
    else if (kind == "peach") f = {{rgb(0x7c3a62), rgb(0xb55f86), rgb(0xe08fa6), rgb(0xf8bdc0), rgb(0xfff0e2)}};
    else if (kind == "maple") f = {{rgb(0x5e2433), rgb(0x9c3b34), rgb(0xd0643a), rgb(0xee9a4e), rgb(0xffdc8c)}};
    else if (kind == "willow") f = {{rgb(0x2d4d48), rgb(0x466f4f), rgb(0x729c55), rgb(0xa6c368), rgb(0xe2e898)}};
    else f = {{rgb(0x213d41), rgb(0x33614f), rgb(0x528650), rgb(0x86af58), rgb(0xd3db80)}};
    const float warm = dice.between(-0.07f, 0.07f) * (kind == "peach" ? 0.5f : 1);
    for (Colour& c : f.tones) c *= Colour{1 + warm, 1 + warm * 0.3f, 1 - warm, 1};
    return f;
}

namespace {

void paintLeaf(Canvas& c, Vec2 at, Vec2 out, float size, Colour colour, LeafKind kind, Dice& dice) {
    const float away = std::atan2(out.y - 0.15f, out.x);
    if (kind == LeafKind::needles) {
        for (int i = -1; i <= 1; ++i) {
            const float a = -1.5708f + out.x * 0.8f + i * 0.5f + dice.between(-0.2f, 0.2f);
            leaf(c, at + Vec2{std::cos(a), std::sin(a)} * size * 0.6f, size * 1.5f, size * 0.32f, a, colour, 0.95f);
        }
    } else if (kind == LeafKind::petals) {
        dot(c, at, size * 0.62f, size * 0.52f, colour, 0.95f, 0.3f);
        dot(c, at + Vec2{dice.between(-size, size), dice.between(-size, size) * 0.7f}, size * 0.42f, size * 0.36f,
            colour, 0.95f, 0.3f);
    } else leaf(c, at, size * 1.5f, size * 0.8f, away + dice.between(-0.75f, 0.75f), colour, 0.93f);
}

}

void paintClumps(Canvas& c, std::vector<Clump> clumps, const Foliage& f, LeafKind kind, float size, Dice& dice) {
    std::sort(clumps.begin(), clumps.end(), [](const Clump& a, const Clump& b) { return a.at.y < b.at.y; });
    // The outer edge is darkest; edges inside the crown stay soft.
    const Colour edge = mix(f.tones[0], plum, 0.35f);
    for (int ring = 0; ring < 2; ++ring)
        for (const Clump& k : clumps) {
            const Colour colour = ring ? f.tone(0.35f + 0.5f * k.light) : edge;
            const float grow = ring ? -1.f : 2.2f;
            dot(c, k.at, k.rx * 0.93f + grow, k.ry * 0.93f + grow, colour, 1, 0.03f);
            for (int i = 0, n = int(8 + (k.rx + k.ry) * 0.22f); i < n; ++i) {
                const float a = i * 6.2832f / n + speck(i, int(k.rx * 10), 3) * 0.5f;
                const Vec2 out{std::cos(a), std::sin(a)};
                leaf(c, k.at + Vec2{out.x * k.rx * 0.9f, out.y * k.ry * 0.9f}, size * 2 + grow * 2,
                     size * 1.05f + grow * 2, a + (speck(i, 7, int(k.ry)) - 0.5f) * 1.2f, colour);
            }
        }
    struct Dab {
        Vec2 at, out;
        float tone, size;
    };
    std::vector<Dab> dabs;
    for (const Clump& k : clumps) {
        dabs.clear();
        const int n = int(k.rx * k.ry / (size * size) * 4.6f);
        for (int i = 0; i < n; ++i) {
            const float a = dice.between(0, 6.2832f), r = std::sqrt(dice.unit());
            const Vec2 out{std::cos(a) * r, std::sin(a) * r};
            const float up = std::sqrt(std::max(0.f, 1 - r * r));
            // Each clump is a dome: lit from the upper left, shaded below.
            const float lit = -0.50f * out.x - 0.78f * out.y + 0.30f * up;
            const float tone = 1.25f + 1.75f * lit + 0.95f * k.light + dice.between(-0.3f, 0.3f);
            const bool broad = i < n / 3;
            if (!broad && tone < 0.9f && dice.unit() < 0.6f) continue;
            dabs.push_back({k.at + Vec2{out.x * k.rx, out.y * k.ry}, out, broad ? tone - 0.35f : tone,
                            size * (broad ? 1.5f : dice.between(0.7f, 1.05f))});
        }
        std::sort(dabs.begin(), dabs.end(), [](const Dab& a, const Dab& b) { return a.tone < b.tone; });
        for (const Dab& d : dabs) paintLeaf(c, d.at, d.out, d.size, f.tone(d.tone), kind, dice);
    }
}

Limb bent(Vec2 a, Vec2 b, float sag, float wa, float wb, Dice& dice) {
    const Vec2 d = b - a, side{-d.y, d.x};
    const Vec2 p = a + d * 0.33f + side * (sag + dice.between(-0.05f, 0.05f)),
               q = a + d * 0.7f - side * (sag * 0.6f + dice.between(-0.05f, 0.05f));
    Limb limb{{}, wa, wb};
    const int n = std::max(4, int(d.length() / 9));
    for (int i = 0; i <= n; ++i) {
        const float t = float(i) / n, s = 1 - t;
        limb.line.push_back(a * (s * s * s) + p * (3 * s * s * t) + q * (3 * s * t * t) + b * (t * t * t));
    }
    return limb;
}

void paintWood(Canvas& c, const std::vector<Limb>& limbs, Dice& dice) {
    const Colour bark = rgb(0x6b4c42), dark = rgb(0x44303a), light = rgb(0xa98465), rim = rgb(0xdab88a);
    // Pass by pass over all limbs, so that no joint shows.
    for (int pass = 0; pass < 4; ++pass)
        for (const Limb& l : limbs)
            for (std::size_t i = 0; i + 1 < l.line.size(); ++i) {
                const auto width = [&](std::size_t k) {
                    return l.widthFrom + (l.widthTo - l.widthFrom) * std::sqrt(k / float(l.line.size() - 1));
                };
                const float wa = width(i), wb = width(i + 1);
                const Vec2 a = l.line[i], b = l.line[i + 1];
                if (pass == 0) line(c, a, b, wa + 4.5f, wb + 4.5f, plum);
                if (pass == 1) line(c, a, b, wa, wb, dark);
                if (pass == 2)
                    line(c, a + Vec2{-wa * 0.12f, -0.5f}, b + Vec2{-wb * 0.12f, -0.5f}, wa * 0.72f, wb * 0.72f, bark);
                if (pass == 3)
                    line(c, a + Vec2{-wa * 0.24f, -0.5f}, b + Vec2{-wb * 0.24f, -0.5f}, wa * 0.3f, wb * 0.3f, light,
                         0.8f);
            }
    for (const Limb& l : limbs)  // furrows and a few lit flakes of bark
        for (std::size_t i = 0; i + 1 < l.line.size(); ++i) {
            const float w = l.widthFrom + (l.widthTo - l.widthFrom) * std::sqrt(i / float(l.line.size() - 1));
            if (w < 7) continue;
            const Vec2 d = l.line[i + 1] - l.line[i];
            const float along = std::atan2(d.y, d.x);
            for (int k = 0; k < 3; ++k) {
                const float off = dice.between(-0.42f, 0.42f);
                const Vec2 at = l.line[i] + Vec2{off * w, dice.between(-4, 4)};
                leaf(c, at, dice.between(9, 18), 2.4f, along + dice.between(-0.25f, 0.25f),
                     off < -0.1f ? (k ? rim : bark) : dark, 0.6f);
            }
        }
}

}
