// Water, chasms, and the small things that grow.
#include "content/maps/Land.h"

namespace content::maps {

void Land::paintWater(Canvas& c) const {
    const std::uint32_t seed = recipe.seed + 70;
    const float bank = 15;
    for (int y = 0; y < c.height; ++y)
        for (int x = 0; x < c.width; ++x) {
            const float ripple = (noise(x / 26.f, y / 20.f, seed) - 0.5f) * 12;
            const float d = water.at(float(x), float(y)) + ripple;
            if (d < -2) continue;
            // Negative in the strip below the far bank: earth is painted there, not water.
            const float below = water.at(float(x), y - bank) + ripple;
            const Colour earth =
                mix(shaded(colours.shore, 0.62f), plum, 0.25f + 0.3f * noise(x / 9.f, y / 30.f, seed + 1));
            const float patches = clouds(x / 260.f, y / 90.f, seed + 2);
            Colour w = mix(colours.shallow, colours.deepWater, smooth(4, 120, d + (patches - 0.5f) * 70));
            w = mix(w, rgb(0xcfe9e2), 0.32f * smooth(0.55f, 0.72f, patches));
            w = mix(w, shaded(colours.deepWater, 0.62f), 0.55f * smooth(46, 0, below));
            w = mix(w, rgb(0xe9f6ea),
                    0.65f * smooth(7, 3, d) * smooth(0.35f, 0.6f, noise(x / 40.f, y / 30.f, seed + 4)));
            c.blend(x, y, mix(earth, w, smooth(-1, 2, below)), smooth(-2, 1, d));
        }
    // Long brush strokes, and short glints in a few places.
    Dice dice(seed);
    for (int i = 0, n = c.width * c.height / 900; i < n; ++i) {
        const Vec2 at{dice.between(0, float(c.width)), dice.between(0, float(c.height))};
        const float d = water.at(at.x, at.y);
        const float kind = dice.unit(), long_ = dice.between(30, 110), glint = clouds(at.x / 190, at.y / 80, seed + 6);
        if (d < 26 || water.at(at.x, at.y - bank) < 22) continue;
        if (water.at(at.x - long_ / 2, at.y) < 10 || water.at(at.x + long_ / 2, at.y) < 10) continue;
        if (kind < 0.5f) bristle(c, at, long_, 7, 0, kind < 0.25f ? colours.shallow : colours.deepWater, 0.35f, i);
        else if (glint > 0.56f) leaf(c, at, long_ * 0.6f, dice.between(1.6f, 3.4f), 0, rgb(0xf4fbe9), 0.75f);
    }
}

void Land::paintChasms(Canvas& c) const {
    const std::uint32_t seed = recipe.seed + 90;
    for (int y = 0; y < c.height; ++y)
        for (int x = 0; x < c.width; ++x) {
            const float d = chasm.at(float(x), float(y)) + (noise(x / 40.f, y / 40.f, seed) - 0.5f) * 16;
            // Below the far edge, overgrown stones show instead of mist.
            if (d < -3 || chasm.at(float(x), y - 22.f) < 0) continue;
            const float drift = clouds(x / 420.f, y / 130.f, seed + 2);
            Colour mist = mix(colours.mistNear, colours.mistFar, smooth(0.3f, 0.68f, drift) * 0.9f);
            mist = mix(mist, shaded(colours.mistNear, 0.55f), 0.6f * smooth(50, 0, d));
            c.blend(x, y, mist, smooth(-3, 0, d));
            c.blend(x, y, plum, 0.7f * smooth(3.5f, 1, std::fabs(d - 0.5f)));  // a sharp near edge
        }
}

void Land::paintGrowth(Canvas& c) const {
    const std::uint32_t seed = recipe.seed + 110;
    Dice dice(seed);
    const float step = 13;
    for (float y = 0; y < c.height; y += step * 0.8f)
        for (float x = 0; x < c.width; x += step) {
            const Vec2 at{x + dice.between(-step, step), y + dice.between(-step, step)};
            const float chance = dice.unit(), size = dice.between(0.7f, 1.25f);
            const float trodden = path.at(at.x, at.y), stone = paving.at(at.x, at.y);
            if (!isLand(at.x, at.y) || water.at(at.x, at.y) > -8) continue;
            if (trodden > 6 || stone > 0) {
                // A few flat pebbles on the path.
                if (trodden > 6 && stone < -20 && chance < 0.012f) {
                    const float r = dice.between(2.5f, 6);
                    dot(c, at + Vec2{1.5f, 1.5f}, r, r * 0.6f, mix(colours.pathEdge, plum, 0.3f), 0.6f, 0.3f);
                    dot(c, at, r, r * 0.6f, mix(colours.path, colours.stoneLight, 0.6f), 0.9f, 0.3f);
                }
                continue;
            }
            // Grass stands in patches and beside paths.
            const float drift = smooth(0.56f, 0.74f, clouds(at.x / 170, at.y / 110, seed + 3));
            const float rim =
                smooth(-34, -12, trodden) + smooth(-30, -8, stone) + smooth(-60, -20, water.at(at.x, at.y));
            if (chance > (0.015f + 0.42f * drift +
                          0.35f * std::min(1.f, rim) * smooth(0.42f, 0.62f, noise(at.x / 90, at.y / 70, seed + 4))) *
                             colours.grass)
                continue;
            const Colour base = groundColour(at.x, at.y);
            const Colour dark = mix(base, rgb(0x3a6a4c), 0.42f), light = mix(base, rgb(0xe6e48c), 0.34f);
            dot(c, at + Vec2{2, 1}, 13 * size, 5 * size, dark, 0.35f, 0.9f);
            if (dice.below(7) == 0) {  // low broad leaves between the grass
                for (int i = 0; i < 9; ++i) {
                    const float a = i * 2.4f, r = 8 * size * (0.4f + 0.07f * i);
                    leaf(c, at + Vec2{std::cos(a) * r, std::sin(a) * r * 0.6f}, 13 * size, 6 * size, a,
                         mix(i & 1 ? dark : base, light, 0.12f * i * (std::sin(a) < 0 ? 1 : 0.3f)), 0.8f);
                }
                continue;
            }
            const int blades = 5 + dice.below(5);
            for (int i = 0; i < blades; ++i) {
                const float lean = (i - (blades - 1) / 2.f) * 0.2f + dice.between(-0.12f, 0.12f);
                const float high = dice.between(9, 19) * size;
                const Vec2 tip{std::sin(lean) * high, -std::cos(lean) * high},
                    from{(i - blades / 2) * 2.2f, dice.between(-2, 2)};
                leaf(c, at + from + tip * 0.5f, high, 2.7f, -1.5708f + lean, i % 2 ? light : dark, 0.75f);
            }
        }
    for (const Item& item : recipe.items) {
        if (item.kind != "flowers") continue;
        static const Colour petals[] = {rgb(0xfff3dc), rgb(0xffc9d2), rgb(0xf4a3b4), rgb(0xffe08a), rgb(0xc9b2ef)};
        const Colour petal = petals[int(item.number(2, 0)) % 5];
        const float rx = item.number(0, 120), ry = item.number(1, 70);
        for (int i = 0; i < int(rx * ry / 130); ++i) {
            const float a = dice.between(0, 6.2832f), r = std::sqrt(dice.unit()) * dice.between(0.5f, 1);
            const Vec2 at = item.points[0] + Vec2{std::cos(a) * rx * r, std::sin(a) * ry * r};
            if (!isLand(at.x, at.y) || path.at(at.x, at.y) > -10 || paving.at(at.x, at.y) > -4) continue;
            leaf(c, at + Vec2{1, 5}, 12, 3, -1.4f, rgb(0x3f6f48), 0.8f);
            for (int k = 0; k < 5; ++k) {
                const float t = k * 1.2566f + a;
                dot(c, at + Vec2{std::cos(t) * 3.1f, std::sin(t) * 2.3f}, 2.6f, 2.1f,
                    k < 2 ? mix(petal, rgb(0xb06a8a), 0.25f) : petal);
            }
            dot(c, at, 1.6f, 1.3f, rgb(0xf2b54a));
        }
    }
}

}
