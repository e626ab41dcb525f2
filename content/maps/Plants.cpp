#include "content/maps/Plants.h"

namespace content::maps {

void addTree(Stage& s, const std::string& kind, Vec2 foot, float height, std::uint32_t seed) {
    const float reach = height * 0.66f;
    Dice shape(seed);
    for (int i = 0; i < 9; ++i)  // the crown's shadow is as lumpy as the crown
        s.land.castShadow(foot + Vec2{height * (0.02f + 0.055f * i), height * shape.between(-0.08f, 0.14f)},
                          height * shape.between(0.12f, 0.2f), height * shape.between(0.05f, 0.1f), 0.62f);
    s.land.castShadow(foot + Vec2{4, 0}, height * 0.13f, height * 0.05f, 0.85f);
    s.grid.blockOval(foot, height * 0.06f, height * 0.04f);
    s.add(foot.y, foot - Vec2{reach, height * 1.22f}, foot + Vec2{reach, 34}, [=, &s](Canvas& c, Vec2 origin) {
        Dice dice(seed);
        const Foliage f = foliageOf(kind, dice);
        const Vec2 root = foot + origin;
        const float h = height, lean = dice.between(-0.1f, 0.1f) * h, thick = h * (kind == "pine" ? 0.062f : 0.074f);
        const bool pine = kind == "pine";
        const Vec2 fork = root + Vec2{lean, -h * (pine ? 0.92f : 0.40f)}, heart = root + Vec2{lean * 1.3f, -h * 0.66f};
        std::vector<Clump> clumps;
        std::vector<Limb> wood{bent(root, fork, dice.between(0.07f, 0.14f) * (dice.below(2) ? 1.f : -1.f),
                                    thick * 1.25f, thick * (pine ? 0.35f : 0.8f), dice)};
        for (float side : {-1.f, -0.3f, 0.45f, 1.f})  // the foot spreads into roots
            wood.push_back(bent(root + Vec2{side * thick * 0.34f, -thick * 1.1f},
                                root + Vec2{side * thick * 1.05f, thick * (0.34f - 0.25f * std::fabs(side))},
                                0.12f * side, thick * 0.62f, thick * 0.3f, dice));
        if (pine) {
            // Flat tiers on long boughs.
            const std::vector<Vec2> trunk = wood[0].line;
            float side = dice.below(2) ? 1.f : -1.f;
            for (int i = 0; i < 6; ++i, side = -side) {
                const float t = 0.36f + 0.125f * i;
                const Vec2 from = trunk[std::size_t(t * (trunk.size() - 1))];
                const Vec2 to = from + Vec2{side * h * (0.36f - 0.042f * i) * dice.between(0.75f, 1.1f),
                                            -h * dice.between(0, 0.05f)};
                wood.push_back(bent(from, to, 0.1f * side, thick * (0.5f - 0.05f * i), 3, dice));
                const float rx = h * (0.2f - 0.017f * i) * dice.between(0.9f, 1.1f),
                            light = -0.35f + 0.12f * i - side * 0.2f;
                clumps.push_back({to + Vec2{0, -h * 0.03f}, rx, rx * 0.36f, light});
                clumps.push_back({to + Vec2{-side * rx * 0.55f, -h * 0.065f}, rx * 0.7f, rx * 0.32f, light + 0.15f});
            }
            clumps.push_back({fork + Vec2{0, -h * 0.02f}, h * 0.13f, h * 0.055f, 0.5f});
            clumps.push_back({fork + Vec2{h * 0.03f, h * 0.05f}, h * 0.17f, h * 0.055f, 0.25f});
        } else {
            const int n = 13;
            for (int i = 0; i < n; ++i) {
                const float a = i * 2.39996f + dice.between(-0.3f, 0.3f), r = std::sqrt((i + 0.3f) / n);
                const Vec2 out{std::cos(a) * r, std::sin(a) * r};
                const Vec2 at = heart + Vec2{out.x * h * 0.37f, out.y * h * 0.25f};
                const float size = h * dice.between(0.105f, 0.17f);
                clumps.push_back({at, size * 1.12f, size * 0.8f, -0.55f * out.x - 0.75f * out.y});
                if (i % 3 == 1)
                    wood.push_back(
                        bent(fork + Vec2{0, 4}, at, dice.between(-0.12f, 0.12f), thick * 0.6f, thick * 0.2f, dice));
            }
        }
        paintWood(c, wood, dice);
        for (int i = 0; i < 34; ++i) {  // grass hides the trunk's foot
            const float x = dice.between(-1.5f, 1.5f) * thick, l = dice.between(8, 17);
            const Colour green = shaded(s.land.groundColour(foot.x + x, foot.y), i < 20 ? 0.66f : 0.92f);
            leaf(c,
                 root + Vec2{x, thick * 0.42f * std::sqrt(std::max(0.f, 1 - x * x / (thick * thick * 2.3f))) + 4 -
                                    l * 0.3f},
                 l, 3.4f, -1.57f + dice.between(-0.5f, 0.5f), green, 0.9f);
        }
        paintClumps(c, clumps, f,
                    pine              ? LeafKind::needles
                    : kind == "peach" ? LeafKind::petals
                                      : LeafKind::leaves,
                    pine              ? 8.f
                    : kind == "peach" ? 6.5f
                                      : 8.5f,
                    dice);
        if (kind != "willow") return;
        std::sort(clumps.begin(), clumps.end(), [](const Clump& a, const Clump& b) { return a.at.y < b.at.y; });
        for (const Clump& t : clumps)
            for (int i = 0; i < 8; ++i) {  // hanging twigs
                const Vec2 from = t.at + Vec2{dice.between(-t.rx, t.rx), t.ry * 0.2f};
                const float fall = h * dice.between(0.12f, 0.36f), tone = 1.3f + t.light + dice.between(0, 1.4f);
                for (float d = 0; d < fall; d += 6)
                    leaf(c, from + Vec2{std::sin(d * 0.02f + i) * 3 + dice.between(-2, 2), d}, 13, 3.6f,
                         1.57f + dice.between(-0.45f, 0.45f), f.tone(tone + 0.6f - d / fall), 0.95f);
            }
    }, Behind::veiled);
}

void addBush(Stage& s, Vec2 foot, float size, std::uint32_t seed) {
    s.land.castShadow(foot + Vec2{size * 0.25f, 0}, size * 1.2f, size * 0.5f, 0.7f);
    s.grid.blockOval(foot - Vec2{0, size * 0.15f}, size * 0.6f, size * 0.3f);
    s.add(foot.y, foot - Vec2{size * 1.8f, size * 1.8f}, foot + Vec2{size * 1.8f, size * 0.7f},
          [=](Canvas& c, Vec2 origin) {
        Dice dice(seed);
        const Vec2 p = foot + origin;
        std::vector<Clump> clumps{{p + Vec2{0, -size * 0.8f}, size * 0.62f, size * 0.46f, 0.4f},
                                  {p + Vec2{-size * 0.62f, -size * 0.4f}, size * 0.55f, size * 0.4f, 0.3f},
                                  {p + Vec2{size * 0.6f, -size * 0.38f}, size * 0.55f, size * 0.4f, -0.3f},
                                  {p + Vec2{0, -size * 0.22f}, size * 0.6f, size * 0.36f, 0}};
        paintClumps(c, clumps, foliageOf("bush", dice), LeafKind::leaves, 7.5f, dice);
        if (dice.below(3)) return;
        for (int i = 0; i < 12; ++i)
            dot(c, p + Vec2{dice.between(-size, size * 0.8f), -size * dice.between(0.2f, 1.05f)}, 3.4f, 3,
                i % 3 ? rgb(0xffe3e0) : rgb(0xf4a3b4), 1, 0.3f);
    });
}

void addBamboo(Stage& s, Vec2 foot, float height, std::uint32_t seed) {
    s.land.castShadow(foot + Vec2{height * 0.12f, height * 0.03f}, height * 0.26f, height * 0.1f, 0.6f);
    s.grid.blockOval(foot, 22, 14);
    s.add(foot.y, foot - Vec2{height * 0.6f, height * 1.15f}, foot + Vec2{height * 0.6f, 30},
          [=](Canvas& c, Vec2 origin) {
        Dice dice(seed);
        const Foliage leaves = {{rgb(0x20403f), rgb(0x33624c), rgb(0x568c52), rgb(0x90b960), rgb(0xd9e38c)}};
        const float own = dice.between(-0.35f, 0.35f);
        const int stems = 5 + dice.below(3);
        for (int i = 0; i < stems; ++i) {
            const float near = float(i) / (stems - 1), h = height * dice.between(0.72f, 1.05f),
                        w = dice.between(8, 11) * height / 330;
            const float lean = (dice.unit() - 0.5f) * h * 0.34f;
            const Vec2 root = foot + origin + Vec2{dice.between(-30, 30), -14 + 24 * near};
            const auto stem = [&](float t) {
                return root + Vec2{lean * t * t, -h * t + std::fabs(lean) * 0.3f * t * t};
            };
            const Colour green = mix(rgb(0x3f7356), rgb(0x8fb65a), near * 0.8f + dice.between(0, 0.2f));
            const int joints = 9;
            for (int k = 0; k < joints; ++k) {
                const Vec2 a = stem(k / float(joints)), b = stem((k + 1) / float(joints));
                const float ww = w * (1 - 0.07f * k);
                line(c, a, b, ww + 3.5f, ww + 3, plum, 0.9f);
                line(c, a, b, ww, ww * 0.95f, green);
                line(c, a + Vec2{ww * 0.28f, 0}, b + Vec2{ww * 0.28f, 0}, ww * 0.4f, ww * 0.4f, shaded(green, 0.68f),
                     0.8f);
                line(c, a + Vec2{-ww * 0.22f, 0}, b + Vec2{-ww * 0.22f, 0}, ww * 0.25f, ww * 0.25f,
                     mix(green, rgb(0xf1f0b0), 0.65f), 0.9f);
                line(c, a + Vec2{-ww * 0.6f, 0}, a + Vec2{ww * 0.6f, 0}, 2.6f, 2.6f, mix(green, plum, 0.55f));
            }
            // Sprays of long leaves hang from the upper joints.
            for (int k = 3; k <= joints; ++k)
                for (int side = -1; side <= 1; side += 2) {
                    const Vec2 tip = stem(k / float(joints)) +
                                     Vec2{side * dice.between(10, 42) * height / 330, dice.between(-16, 12)};
                    line(c, stem(k / float(joints)), tip, 2.4f, 1.6f, shaded(green, 0.6f));
                    for (int step = 0; step < 4; ++step)
                        for (int n = 0; n < 6; ++n) {
                            const float a = 1.57f - side * dice.between(-0.5f, 1.35f),
                                        l = dice.between(24, 40) * height / 330;
                            const float tone = own - 0.15f + step * 0.62f + (k - 5) * 0.2f + near * 0.5f +
                                               dice.between(-0.3f, 0.3f) - side * 0.3f;
                            const Vec2 from = tip + Vec2{dice.between(-17, 17), dice.between(-11, 11) - step * 3.f};
                            leaf(c, from + Vec2{std::cos(a), std::sin(a)} * (l * 0.5f), l, l * 0.2f, a,
                                 leaves.tone(tone), 0.95f);
                        }
                }
        }
    }, Behind::veiled);
}

void addLotus(Stage& s, Vec2 centre, float rx, float ry, std::uint32_t seed) {
    s.add(centre.y - ry, centre - Vec2{rx + 50, ry + 60}, centre + Vec2{rx + 50, ry + 40},
          [=, &s](Canvas& c, Vec2 origin) {
        Dice dice(seed);
        std::vector<Vec2> pads;
        for (int i = 0; i < int(rx * ry / 700); ++i) {
            const float a = dice.between(0, 6.2832f), r = std::sqrt(dice.unit());
            pads.push_back(centre + Vec2{std::cos(a) * rx * r, std::sin(a) * ry * r});
        }
        std::sort(pads.begin(), pads.end(), [](Vec2 a, Vec2 b) { return a.y < b.y; });
        for (Vec2 pad : pads) {
            if (s.land.water.at(pad.x, pad.y) < 34) continue;
            const Vec2 p = pad + origin;
            const float r = dice.between(13, 25);
            const Colour green = mix(rgb(0x3d7f58), rgb(0x8fbf62), dice.unit());
            dot(c, p + Vec2{3, 5}, r * 1.05f, r * 0.58f, rgb(0x1b4a5a), 0.5f, 0.3f);
            dot(c, p + Vec2{0, 1.5f}, r, r * 0.56f, shaded(green, 0.6f));
            dot(c, p, r * 0.96f, r * 0.52f, green);
            dot(c, p + Vec2{-r * 0.2f, -r * 0.1f}, r * 0.55f, r * 0.26f, mix(green, rgb(0xe4ec9c), 0.45f), 0.7f, 0.7f);
            for (int k = 0; k < 6; ++k) {
                const float a = k * 1.047f + 0.4f;
                line(c, p, p + Vec2{std::cos(a) * r * 0.8f, std::sin(a) * r * 0.42f}, 1.6f, 0.8f, shaded(green, 0.75f),
                     0.7f);
            }
            if (dice.unit() > 0.3f) continue;
            const Vec2 q = p + Vec2{r * 0.3f, -12};
            for (int k = 0; k < 9; ++k) {
                const float a = -1.57f + (k % 5 - 2) * 0.55f, l = k < 5 ? 21.f : 15.f;
                const Colour petal = k < 5 ? rgb(0xe58aa4) : k % 2 ? rgb(0xffd3d6) : rgb(0xfff0e6);
                leaf(c, q + Vec2{std::cos(a) * l * 0.42f, std::sin(a) * l * 0.36f + (k < 5 ? 0.f : 3.f)}, l, 8.5f, a,
                     petal);
            }
            dot(c, q + Vec2{0, 2}, 3, 2.2f, rgb(0xf6c65a));
        }
    });
}

}
