// Rocks are cut from a block by random planes; cliffs are rows of tall rocks.
#include "content/maps/Stage.h"
#include <array>

namespace content::maps {

namespace {

struct Cut {
    Vec3 normal;
    float distance, light;
    Colour colour;
    float slope;  // how much the face is turned towards the eye
    Vec2 rise;    // how the face's depth changes across the picture
};

// `fade`: below this height the stone dissolves into mist. `growth`: how green its top is.
void paintRock(Canvas& c, Vec2 origin, Vec2 place, float rx, float high, const Land& land, Dice& dice, float fade,
               float growth) {
    const Vec2 foot = place + origin;
    std::vector<Cut> cuts;
    const std::uint32_t grainSeed = dice.next() & 1023;
    const auto cut = [&](Vec3 n, float distance) {
        n = n.unit();
        Cut k{n,  distance,          clamp01(n.dot(towardsSun) * 0.62f + 0.36f + dice.between(-0.07f, 0.07f)),
              {}, n.dot(towardsEye), {}};
        if (std::fabs(k.slope) < 0.01f) k.slope = 0.01f;
        k.rise = Vec2{n.x, n.y * groundScale - n.z * heightScale} * (-1 / k.slope);
        k.colour = mix(land.colours.rockDark, land.colours.rockLight, k.light);
        if (n.z > 0.8f) k.colour = mix(k.colour, land.colours.moss, growth);
        cuts.push_back(k);
    };
    const int sides = 8;
    for (int i = 0; i < sides; ++i) {
        const float a = (i + dice.between(-0.36f, 0.36f)) * 6.2832f / sides;
        cut({std::cos(a), std::sin(a), dice.between(0.02f, 0.32f) * std::min(1.f, rx / high)},
            rx * dice.between(0.78f, 1.02f));
    }
    for (int i = 0; i < 6; ++i) {  // bevels between the sides and the top
        const float a = (i + dice.between(-0.4f, 0.4f)) * 1.0472f;
        const Vec3 n = Vec3{std::cos(a), std::sin(a), dice.between(0.7f, 1.5f)}.unit();
        cut(n, n.z * (high - std::min(rx, high) * dice.between(0, 0.28f)) +
                   std::sqrt(1 - n.z * n.z) * rx * dice.between(0.55f, 0.8f));
    }
    cut({dice.between(-0.12f, 0.12f), dice.between(0, 0.16f), 1}, high);
    cut({0, 0, -1}, 0);

    const int x0 = std::max(0, int(foot.x - rx * 1.5f)), x1 = std::min(c.width - 1, int(foot.x + rx * 1.5f));
    const int y0 = std::max(0, int(foot.y - high * heightScale - rx)), y1 = std::min(c.height - 1, int(foot.y + rx));
    for (int y = y0; y <= y1; ++y)
        for (int x = x0; x <= x1; ++x) {
            // Slightly uneven edges look drawn.
            const float sx = x + 0.5f - foot.x + (noise(x / 13.f, y / 13.f, grainSeed) - 0.5f) * 5;
            const float sy = y + 0.5f - foot.y + (noise(x / 11.f, y / 15.f, grainSeed + 1) - 0.5f) * 5;
            const Vec3 p{sx, sy * groundScale, -sy * heightScale};
            float nearest = 1e9f, second = 1e9f, behind = -1e9f;
            const Cut *face = &cuts[0], *next = nullptr, *back = &cuts[0];
            for (const Cut& k : cuts) {
                const float t = (k.distance - k.normal.dot(p)) / k.slope;
                if (k.slope > 0) {
                    if (t < nearest) second = nearest, next = face, nearest = t, face = &k;
                    else if (t < second) second = t, next = &k;
                } else if (t > behind) behind = t, back = &k;
            }
            // Distance to the outline in the picture's pixels: lines are equally thick on steep and flat faces.
            float edge = (nearest - behind) / std::max(0.2f, (face->rise - back->rise).length());
            if (edge < -0.5f) continue;
            for (const Cut& k : cuts) {
                const float t = (k.distance - k.normal.dot(p)) / k.slope;
                const float gap = k.slope > 0 ? t - behind : nearest - t;
                edge = std::min(edge, gap / std::max(0.2f, (k.rise - (k.slope > 0 ? back : face)->rise).length()));
            }
            if (edge < -0.5f) continue;
            const Vec3 hit = p + towardsEye * nearest;
            Colour colour = face->colour;
            // The brush strokes run down the rock.
            const float grain = noise(x / 7.f + hit.z * 0.02f, y / 26.f, grainSeed + 2) * 0.6f +
                                noise(x / 30.f, y / 22.f, grainSeed + 3) * 0.6f - 0.6f;
            colour = shaded(colour, 1 + 0.30f * grain);
            if (next && second < 1e8f) {
                const float ridge = (second - nearest) / std::max(0.2f, (face->rise - next->rise).length());
                const bool lit = face->light + next->light > 0.95f;
                colour = mix(colour, lit ? rgb(0xfff0cf) : plum, (lit ? 0.46f : 0.42f) * smooth(4.5f, 0.5f, ridge));
            }
            colour = mix(colour, mix(land.colours.rockDark, plum, 0.4f),
                         0.55f * smooth(rx * 0.4f, 0, hit.z));  // damp and dark at the foot
            // A grown-over top melts into the ground around it.
            const float turf = high - rx * (0.12f + 0.3f * noise(x / 8.f, y / 40.f, grainSeed + 4));
            const bool brink = growth > 0.8f && (face->normal.z > 0.4f || hit.z > turf);
            if (brink) colour = shaded(land.groundColour(x - origin.x, y - origin.y), 0.80f + 0.24f * face->light);
            const float rising = fade > 0 ? smooth(0, fade, hit.z) : 1;
            colour = mix(land.colours.mistNear, colour, rising);
            colour = mix(colour, plum, brink ? 0 : 0.85f * smooth(3.2f, 1.4f, edge) * rising);
            const float cover = brink ? smooth(0, 16, edge) : clamp01(edge + 0.5f);
            c.blend(x, y, colour, cover * (fade > 0 ? smooth(0, fade * 0.6f, hit.z) : 1));
        }
}

}

void addRock(Stage& s, Vec2 foot, float size, std::uint32_t seed, float tall) {
    s.land.castShadow(foot + Vec2{size * 0.45f, 0}, size * 1.35f, size * 0.62f, 0.75f);
    s.grid.blockOval(foot, size * 0.85f, size * 0.5f);
    const float high = size * 1.15f * tall;
    s.add(foot.y + size * 0.3f, foot - Vec2{size * 2.3f, high + size * 1.2f}, foot + Vec2{size * 2.3f, size * 1.2f},
          [=, &s](Canvas& c, Vec2 origin) {
        Dice dice(seed);
        paintRock(c, origin, foot + Vec2{size * 0.62f, -size * 0.12f}, size * 0.6f, high * 0.62f, s.land, dice, 0,
                  0.6f);
        paintRock(c, origin, foot, size, high, s.land, dice, 0, 0.6f);
        paintRock(c, origin, foot + Vec2{-size * 0.85f, size * 0.3f}, size * 0.42f, high * 0.36f, s.land, dice, 0,
                  0.3f);
    });
}

void addCliff(Stage& s, const std::vector<Vec2>& edge, float height, std::uint32_t seed, bool intoMist) {
    Dice dice(seed);
    if (!intoMist) {
        std::vector<Vec2> wall = edge;
        for (std::size_t i = edge.size(); i-- > 0;) wall.push_back(edge[i] + Vec2{0, height * heightScale + 40});
        s.grid.block(wall);
    }
    float along = 0;
    for (std::size_t i = 0; i + 1 < edge.size(); ++i) {
        const Vec2 d = edge[i + 1] - edge[i];
        const float length = d.length();
        for (; along < length; along += dice.between(30, 62)) {
            const float rx = dice.between(40, 78), high = height * dice.between(0.86f, 1.06f);
            const Vec2 top = edge[i] + d * (along / length) + Vec2{0, dice.between(-8, 16)};
            const Vec2 foot = top + Vec2{0, high * heightScale + rx * 0.15f};
            if (!intoMist) s.land.castShadow(foot + Vec2{34, 10}, rx * 1.7f, rx * 0.9f, 0.7f);
            const std::uint32_t own = dice.next();
            // A chasm's walls are painted before all other things.
            s.add(intoMist ? top.y - 1e5f : foot.y, foot - Vec2{rx * 1.6f, high + rx * 1.2f},
                  foot + Vec2{rx * 1.6f, rx * 1.2f}, [=, &s](Canvas& c, Vec2 origin) {
                Dice mine(own);
                const Colour ground = s.land.groundColour(top.x, top.y - 20);
                paintRock(c, origin, foot, rx, high, s.land, mine, intoMist ? high * 0.8f : 0, 0.85f);
                if (s.land.colours.grass < 0.3f) return;
                for (int k = 0; k < 90; ++k) {  // grass hangs over the brink, dark below, lit above
                    const float x = mine.between(-0.95f, 0.95f), row = k / 90.f;
                    const Vec2 at =
                        top + origin +
                        Vec2{x * rx, rx * (0.40f * std::sqrt(1 - x * x) + 0.16f) + 6 - 20 * row + mine.between(-4, 4)};
                    leaf(c, at, mine.between(9, 19), 4.5f, 1.57f - x * 0.3f + mine.between(-0.4f, 0.4f),
                         shaded(ground, 0.70f + 0.34f * row + mine.between(-0.04f, 0.04f)), 0.85f);
                }
            });
        }
        along -= length;
    }
}

void addShore(Stage& s, const std::vector<Vec2>& outline, std::uint32_t seed) {
    Dice dice(seed);
    float next = 60;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 a = outline[i], d = outline[(i + 1) % outline.size()] - a;
        for (; next < d.length(); next += dice.between(26, 60) + (dice.below(4) ? 0.f : 170.f)) {
            const Vec2 at = a + d * (next / d.length()) + Vec2{dice.between(-8, 8), dice.between(-4, 8)};
            if (s.land.path.at(at.x, at.y) < -10 && s.land.paving.at(at.x, at.y) < -20)
                addRock(s, at, dice.between(9, 25), dice.next());
        }
        next -= d.length();
    }
}

void addChasmWalls(Stage& s, const std::vector<Vec2>& outline, float height, std::uint32_t seed) {
    Dice dice(seed);
    std::vector<Vec2> run;
    const auto finish = [&] {
        if (run.size() > 1) addCliff(s, run, height, dice.next(), true);
        run.clear();
    };
    const std::size_t n = outline.size();
    for (std::size_t i = 0; i <= n; ++i) {  // n: the first side again, so that a cliff there has no gap
        const Vec2 a = outline[i % n], b = outline[(i + 1) % n], middle = (a + b) * 0.5f;
        const bool farSide = inside(outline, middle + Vec2{0, 6}) && !inside(outline, middle - Vec2{0, 6});
        if (farSide) {
            if (run.empty()) run.push_back(a);
            run.push_back(b);
            continue;
        }
        finish();
        // Loose stones along the near brink.
        for (float t = 0; t < (b - a).length(); t += dice.below(3) ? dice.between(26, 70) : dice.between(160, 420)) {
            const Vec2 at = a + (b - a) * (t / (b - a).length()) + Vec2{0, 12};
            bool onBridge = false;
            for (const Item& item : s.land.recipe.items)
                onBridge = onBridge || (item.kind == "bridge" && distanceTo(item.points, false, at) < 110);
            if (!onBridge && s.land.path.at(at.x, at.y) < -20 && s.land.paving.at(at.x, at.y) < -40)
                addRock(s, at, 12 + 44 * std::pow(dice.unit(), 2.2f), dice.next());
        }
    }
    finish();
}

void addSpire(Stage& s, Vec2 foot, float height, std::uint32_t seed) {
    const float rx = height * 0.2f;
    s.add(foot.y - 8e4f, foot - Vec2{rx * 2.6f, height}, foot + Vec2{rx * 2.6f, rx * 1.2f},
          [=, &s](Canvas& c, Vec2 origin) {
        Dice dice(seed);
        for (auto [x, h, r] :
             {std::array{0.9f, 0.62f, 0.7f}, {-0.85f, 0.5f, 0.6f}, {0.f, 1.f, 1.f}, {0.45f, 0.36f, 0.6f}})
            paintRock(c, origin, foot + Vec2{x * rx, 0}, rx * r, height * h, s.land, dice, height * h * 0.75f, 0.5f);
    });
}

void addWaterfall(Stage& s, Vec2 brink, float width, float height, std::uint32_t seed) {
    s.add(brink.y - 7e4f, brink - Vec2{width * 1.6f, 40}, brink + Vec2{width * 1.6f, height * 1.25f},
          [=](Canvas& c, Vec2 origin) {
        Dice dice(seed);
        const Vec2 top = brink + origin;
        const Colour tones[] = {rgb(0x5f9fb0), rgb(0x93c8ce), rgb(0xc9e8e6), rgb(0xf6fdf6)};
        for (int i = 0; i < int(width * 5); ++i) {
            const float x = dice.between(-1, 1), t = dice.unit(), long_ = dice.between(50, 120);
            // The water begins in the river's colour and whitens as it falls.
            const int tone = std::min(i < width ? 0 : i < width * 2.2f ? 1 : i < width * 4 ? 2 : 3, int(t * 22));
            // Strands bow outwards over the brink, then fall straight and tear apart.
            const Vec2 at = top + Vec2{x * width * (0.42f + 0.12f * t), -8 + t * height + 16 * (1 - x * x)};
            leaf(c, at, long_, dice.between(3, 8) * (1 - 0.4f * std::fabs(x)), 1.5708f + x * 0.05f, tones[tone],
                 0.8f * smooth(1.05f, 0.6f, t));
        }
        for (int i = 0; i < 60; ++i) {  // spray
            const float r = dice.between(18, 62);
            dot(c, top + Vec2{dice.between(-1, 1) * width, height * dice.between(0.82f, 1.08f)}, r * 1.4f, r * 0.7f,
                rgb(0xeef8f4), 0.22f, 1);
        }
    });
}

}
