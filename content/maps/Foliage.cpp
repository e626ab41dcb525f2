/*
 * Paints the crowns and the wood of trees. A crown is a set of clumps: paintClumps() lays down
 * their dark rims, then their fillings, then leaves sorted from dark to light. Wood starts as
 * curves from bent(), which paintWood() covers with strips in several colours before adding bark.
 * The random choices come from the caller's Dice, so a changed number or order of draws alters
 * what is painted afterwards; the silhouettes use speck() instead and draw nothing.
 */
#include "content/maps/Plants.h"

namespace content::maps {

// Tones run from dark to light, and paintClumps() relies on the first being the darkest. Fields
// that are not named keep their defaults.
const TreeKind treeKinds[5] = {
    {.name = "leafy", .foliage = {{rgb(0x213d41), rgb(0x33614f), rgb(0x528650), rgb(0x86af58), rgb(0xd3db80)}}},
    {.name = "pine",
     .foliage = {{rgb(0x1d3440), rgb(0x29505a), rgb(0x3d7660), rgb(0x6c9f66), rgb(0xb9cf85)}},
     .leaves = LeafKind::needles,
     .leafSize = 8,
     .hasTiers = true},
    {.name = "peach",
     .foliage = {{rgb(0x7c3a62), rgb(0xb55f86), rgb(0xe08fa6), rgb(0xf8bdc0), rgb(0xfff0e2)}},
     .leaves = LeafKind::petals,
     .leafSize = 6.5f,
     .varies = 0.5f},
    {.name = "maple", .foliage = {{rgb(0x5e2433), rgb(0x9c3b34), rgb(0xd0643a), rgb(0xee9a4e), rgb(0xffdc8c)}}},
    {.name = "willow",
     .foliage = {{rgb(0x2d4d48), rgb(0x466f4f), rgb(0x729c55), rgb(0xa6c368), rgb(0xe2e898)}},
     .hasTwigs = true},
};

Foliage Foliage::varied(Dice& dice, float amount) const {
    // Above 0 it shifts towards red, below 0 towards blue. With an amount of 0.5 the largest shift
    // multiplies red by 1.035 and blue by 0.965; alpha is left alone.
    const float warm = dice.between(-0.07f, 0.07f) * amount;
    Foliage result = *this;
    for (Ink& tone : result.tones) tone *= Ink{1 + warm, 1 + warm * 0.3f, 1 - warm, 1};
    return result;
}

namespace {

void paintLeaf(Raster& canvas, Vec2 at, Vec2 out, float size, Ink colour, LeafKind kind, Dice& dice) {
    switch (kind) {
    case LeafKind::leaves: {
        // Leaves point away from the middle of the clump. The 0.15 tips them upwards, as y runs
        // down, and gives a leaf in the very middle a direction.
        const float away = std::atan2(out.y - 0.15f, out.x);
        leaf(canvas, at, size * 1.5f, size * 0.8f, away + dice.between(-0.75f, 0.75f), colour, 0.93f);
        break;
    }
    case LeafKind::needles:
        for (int i = -1; i <= 1; ++i) {
            // A fan of three around the upward direction, leaning outwards at the sides of the
            // clump.
            const float angle = -rightAngle + out.x * 0.8f + i * 0.5f + dice.between(-0.2f, 0.2f);
            const Vec2 way{std::cos(angle), std::sin(angle)};
            // Moved along its own direction, so that the three spread from about one point.
            leaf(canvas, at + way * size * 0.6f, size * 1.5f, size * 0.32f, angle, colour, 0.95f);
        }
        break;
    case LeafKind::petals:
        dot(canvas, at, size * 0.62f, size * 0.52f, colour, 0.95f, 0.3f);
        dot(canvas, at + Vec2{dice.between(-size, size), dice.between(-size, size) * 0.7f}, size * 0.42f, size * 0.36f,
            colour, 0.95f, 0.3f);
        break;
    }
}

// A clump with leaves around it. `grow`: how far it reaches beyond the clump.
void paintSilhouette(Raster& canvas, const Clump& clump, float leafSize, float grow, Ink colour) {
    // A negative `grow` shrinks the shape.
    dot(canvas, clump.at, clump.rx * 0.93f + grow, clump.ry * 0.93f + grow, colour, 1, 0.03f);
    const int count = int(8 + (clump.rx + clump.ry) * 0.22f);
    for (int i = 0; i < count; ++i) {
        // speck() returns the same values for the same clump, so the rim and the filling get the
        // same leaves in the same places and differ only by `grow`. With dice the filling would
        // not fit its rim.
        const float angle = i * fullTurn / count + speck(i, int(clump.rx * 10), 3) * 0.5f;
        const Vec2 rim{std::cos(angle) * clump.rx * 0.9f, std::sin(angle) * clump.ry * 0.9f};
        leaf(canvas, clump.at + rim, leafSize * 2 + grow * 2, leafSize * 1.05f + grow * 2,
             angle + (speck(i, 7, int(clump.ry)) - 0.5f) * 1.2f, colour);
    }
}

struct Dab {
    // `at` is the place on the canvas, `out` the same place in a circle of radius 1 around the
    // clump's middle.
    Vec2 at, out;
    float tone, size;
};

// Each clump is a dome: lit from the upper left, shaded below.
std::vector<Dab> dabsOf(const Clump& clump, float leafSize, Dice& dice) {
    std::vector<Dab> dabs;
    // Grows with the area and shrinks with the leaf: a clump of 40 by 30 with leaves of 8 gets 86
    // tries.
    const int count = int(clump.rx * clump.ry / (leafSize * leafSize) * 4.6f);
    for (int i = 0; i < count; ++i) {
        // The square root spreads the dabs evenly; without it they would crowd in the middle.
        const float angle = dice.between(0, fullTurn), away = std::sqrt(dice.unit());
        const Vec2 out{std::cos(angle) * away, std::sin(angle) * away};
        const float up = std::sqrt(std::max(0.f, 1 - away * away));
        // `out` and `up` form the direction in which the dome faces at this place. The upper rim
        // gets 0.78, the middle 0.30 and the lower rim -0.78.
        const float lit = -0.50f * out.x - 0.78f * out.y + 0.30f * up;
        const float tone = 1.25f + 1.75f * lit + 0.95f * clump.light + dice.between(-0.3f, 0.3f);
        // The first third are broad, darker dabs as a ground for the finer ones.
        const bool isBroad = i < count / 3;
        // Drops about six in ten of the small dark dabs, so shaded parts stay calm. The dice are
        // only thrown for those.
        if (!isBroad && tone < 0.9f && dice.unit() < 0.6f) continue;
        dabs.push_back({clump.at + Vec2{out.x * clump.rx, out.y * clump.ry}, out, isBroad ? tone - 0.35f : tone,
                        leafSize * (isBroad ? 1.5f : dice.between(0.7f, 1.05f))});
    }
    // Light dabs are painted last and lie on top.
    std::sort(dabs.begin(), dabs.end(), [](const Dab& a, const Dab& b) { return a.tone < b.tone; });
    return dabs;
}

}

void paintClumps(Raster& canvas, std::vector<Clump> clumps, const Foliage& foliage, LeafKind kind, float leafSize,
                 Dice& dice) {
    // Clumps lower on the canvas come later and cover those behind. The list is a copy, so the
    // caller's order stays.
    std::sort(clumps.begin(), clumps.end(), [](const Clump& a, const Clump& b) { return a.at.y < b.at.y; });
    // The outer edge is darkest; edges inside the crown stay soft.
    const Ink edge = mix(foliage.tones[0], plum, 0.35f);
    // All rims come before the first filling, so fillings cover the rims of their neighbours. The
    // rim of the round body shows 3.2 wide, from 2.2 outside to 1 inside.
    for (const Clump& clump : clumps) paintSilhouette(canvas, clump, leafSize, 2.2f, edge);
    for (const Clump& clump : clumps)
        paintSilhouette(canvas, clump, leafSize, -1, foliage.tone(0.35f + 0.5f * clump.light));
    for (const Clump& clump : clumps) {
        for (const Dab& dab : dabsOf(clump, leafSize, dice))
            paintLeaf(canvas, dab.at, dab.out, dab.size, foliage.tone(dab.tone), kind, dice);
    }
}

Limb bent(Vec2 from, Vec2 to, float sag, float widthFrom, float widthTo, Dice& dice) {
    // `side` is as long as the way itself, so `sag` is a share of the length: 0.1 on a limb of 90
    // moves the first control point by 9 and the second by 5.4 the other way, before the dice.
    const Vec2 way = to - from, side{-way.y, way.x};
    const Vec2 first = from + way * 0.33f + side * (sag + dice.between(-0.05f, 0.05f));
    const Vec2 second = from + way * 0.7f - side * (sag * 0.6f + dice.between(-0.05f, 0.05f));
    Limb limb{{}, widthFrom, widthTo};
    // About one step for 9 pixels, but at least 4, so that short limbs bend too.
    const int steps = std::max(4, int(way.length() / 9));
    for (int i = 0; i <= steps; ++i) {
        const float t = float(i) / steps, s = 1 - t;
        // A cubic Bezier curve; it begins exactly at `from` and ends exactly at `to`, so limbs
        // meet where their ends are given.
        limb.line.push_back(from * (s * s * s) + first * (3 * s * s * t) + second * (3 * s * t * t) + to * (t * t * t));
    }
    return limb;
}

namespace {

const Ink bark = rgb(0x6b4c42), darkBark = rgb(0x44303a), litBark = rgb(0xa98465), barkRim = rgb(0xdab88a);

struct WoodLayer {  // a strip along each limb; `wider` in pixels, `left` and `share` of the limb's width
    Ink colour;
    float wider, left, up, share, strength;
};

// Furrows and a few lit flakes.
void paintBark(Raster& canvas, const Limb& limb, Dice& dice) {
    for (std::size_t i = 0; i + 1 < limb.line.size(); ++i) {
        const float width = limb.widthAt(i);
        // Strokes of this size would cover a thin twig.
        if (width < 7) continue;
        const Vec2 way = limb.line[i + 1] - limb.line[i];
        const float along = std::atan2(way.y, way.x);
        for (int k = 0; k < 3; ++k) {
            const float off = dice.between(-0.42f, 0.42f);
            const Vec2 at = limb.line[i] + Vec2{off * width, dice.between(-4, 4)};
            const float length = dice.between(9, 18), angle = along + dice.between(-0.25f, 0.25f);
            // Light comes from the left: strokes there are mostly bright flakes, the others dark
            // furrows.
            leaf(canvas, at, length, 2.4f, angle, off < -0.1f ? (k ? barkRim : bark) : darkBark, 0.6f);
        }
    }
}

}

void paintWood(Raster& canvas, const std::vector<Limb>& limbs, Dice& dice) {
    // Layer by layer over all limbs, so that no joint shows.
    const WoodLayer layers[] = {{plum, 4.5f, 0, 0, 1, 1},
                                {darkBark, 0, 0, 0, 1, 1},
                                {bark, 0, 0.12f, 0.5f, 0.72f, 1},
                                {litBark, 0, 0.24f, 0.5f, 0.3f, 0.8f}};
    // On an upright limb 20 wide, the plum strip shows 2.25 beyond each side, and the bark covers
    // -9.6 to 4.8, which leaves the right side dark. The lit strip lies on top, from -7.8 to -1.8.
    for (const WoodLayer& layer : layers) {
        for (const Limb& limb : limbs) {
            for (std::size_t i = 0; i + 1 < limb.line.size(); ++i) {
                const float from = limb.widthAt(i), to = limb.widthAt(i + 1);
                line(canvas, limb.line[i] + Vec2{-from * layer.left, -layer.up},
                     limb.line[i + 1] + Vec2{-to * layer.left, -layer.up}, from * layer.share + layer.wider,
                     to * layer.share + layer.wider, layer.colour, layer.strength);
            }
        }
    }
    for (const Limb& limb : limbs) paintBark(canvas, limb, dice);
}

}
