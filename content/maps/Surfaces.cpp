// Water, chasms, and the small things that grow.
#include "content/maps/Land.h"

namespace content::maps {

namespace {

constexpr float bank = 15;  // height of the earth between the ground and the water

// The darker dot goes first, 1.5 pixels to the right and down, so that a rim of it shows as shade
// under the lighter one.
void paintPebble(const Palette& colours, Raster& canvas, Vec2 at, float radius) {
    dot(canvas, at + Vec2{1.5f, 1.5f}, radius, radius * 0.6f, mix(colours.pathEdge, plum, 0.3f), 0.6f, 0.3f);
    dot(canvas, at, radius, radius * 0.6f, mix(colours.path, colours.stoneLight, 0.6f), 0.9f, 0.3f);
}

struct Tuft {
    Vec2 at;
    float size;
    Ink base, dark, light;
};

void paintBroadLeaves(Raster& canvas, const Tuft& tuft) {
    for (int i = 0; i < 9; ++i) {
        // Turning by 2.4 radians each time keeps successive leaves from lining up, while their
        // distance grows from 0.4 to 0.96 of 8 * size.
        const float angle = i * 2.4f, away = 8 * tuft.size * (0.4f + 0.07f * i);
        // Later leaves are lighter, above all those that point up the canvas, where the sine is
        // negative: leaf 7 points up and gets 0.84 of the light colour, leaf 8 points down and
        // gets 0.29.
        const Ink colour = mix(i & 1 ? tuft.dark : tuft.base, tuft.light, 0.12f * i * (std::sin(angle) < 0 ? 1 : 0.3f));
        leaf(canvas, tuft.at + Vec2{std::cos(angle) * away, std::sin(angle) * away * 0.6f}, 13 * tuft.size,
             6 * tuft.size, angle, colour, 0.8f);
    }
}

void paintBlades(Raster& canvas, const Tuft& tuft, Dice& dice) {
    const int blades = 5 + dice.below(5);
    for (int i = 0; i < blades; ++i) {
        // Fans the blades around the upright: five of them lean from -0.4 to 0.4 before the random
        // part is added.
        const float lean = (i - (blades - 1) / 2.f) * 0.2f + dice.between(-0.12f, 0.12f);
        const float height = dice.between(9, 19) * tuft.size;
        // y grows downwards, so the minus puts the tip above the root. Half of this vector then
        // places the leaf midway between the two.
        const Vec2 tip{std::sin(lean) * height, -std::cos(lean) * height};
        const Vec2 from{(i - blades / 2) * 2.2f, dice.between(-2, 2)};
        leaf(canvas, tuft.at + from + tip * 0.5f, height, 2.7f, -rightAngle + lean, i % 2 ? tuft.light : tuft.dark,
             0.75f);
    }
}

// Stem, petals, heart: each is painted over the one before, so this order matters.
void paintFlower(Raster& canvas, Vec2 at, float angle, Ink petal) {
    leaf(canvas, at + Vec2{1, 5}, 12, 3, -1.4f, rgb(0x3f6f48), 0.8f);
    for (int i = 0; i < 5; ++i) {
        const float turn = i * fullTurn / 5 + angle;
        dot(canvas, at + Vec2{std::cos(turn) * 3.1f, std::sin(turn) * 2.3f}, 2.6f, 2.1f,
            i < 2 ? mix(petal, rgb(0xb06a8a), 0.25f) : petal);
    }
    dot(canvas, at, 1.6f, 1.3f, rgb(0xf2b54a));
}

void paintFlowers(const Land& land, const Item& item, Raster& canvas, Dice& dice) {
    static const Ink petals[] = {rgb(0xfff3dc), rgb(0xffc9d2), rgb(0xf4a3b4), rgb(0xffe08a), rgb(0xc9b2ef)};
    const int colour = int(item.number(2, 0));
    // A negative number would leave a negative remainder and index before the array. Numbers past
    // the last colour wrap round: 7 gives petal 2.
    if (colour < 0) item.line.fail("no flowers have the colour " + std::to_string(colour));
    const Ink petal = petals[colour % 5];
    const float rx = item.number(0, 120), ry = item.number(1, 70);
    // The oval's size sets the number of tries: 120 by 70 gives 64. A try that misses free ground
    // is dropped, not repeated, so fewer flowers may show.
    for (int i = 0; i < int(rx * ry / 130); ++i) {
        // The square root spreads points evenly over the oval's area; the second factor then draws
        // them towards the middle.
        const float angle = dice.between(0, fullTurn), share = std::sqrt(dice.unit()) * dice.between(0.5f, 1);
        const Vec2 at = item.points[0] + Vec2{std::cos(angle) * rx * share, std::sin(angle) * ry * share};
        if (land.isLand(at.x, at.y) && land.path.at(at.x, at.y) <= -10 && land.paving.at(at.x, at.y) <= -4)
            paintFlower(canvas, at, angle, petal);
    }
}

}

// Water lies lower than the land: below the far bank, a strip of earth is seen.
void Land::paintWater(Raster& canvas) const {
    const std::uint32_t seed = recipe.seed + 70;
    for (int y = 0; y < canvas.height; ++y) {
        for (int x = 0; x < canvas.width; ++x) {
            // The same ripple goes into both readings of the water field below, so the strip of
            // earth follows the wavy shoreline.
            const float ripple = (noise(x / 26.f, y / 20.f, seed) - 0.5f) * 12;
            const float inside = water.at(float(x), float(y)) + ripple;
            if (inside < -2) continue;
            // Reads the field 15 pixels further up. At 10 pixels below a level far shore that
            // point is still on land, so earth shows; from 15 on, it is water.
            const float below = water.at(float(x), y - bank) + ripple;  // negative in the strip of earth
            const Ink earth =
                mix(shaded(colours.shore, 0.62f), plum, 0.25f + 0.3f * noise(x / 9.f, y / 30.f, seed + 1));
            const float patches = clouds(x / 260.f, y / 90.f, seed + 2);
            // Colour deepens with the distance from the shore. The patches shift that distance, so
            // that the tone doesn't simply trace the outline: a patch value of 0.7 counts as 14
            // further in.
            Ink colour = mix(colours.shallow, colours.deepWater, smooth(4, 120, inside + (patches - 0.5f) * 70));
            colour = mix(colour, rgb(0xcfe9e2), 0.32f * smooth(0.55f, 0.72f, patches));
            // The bank's shade: strongest right where the water begins below the earth, gone at
            // 46.
            colour = mix(colour, shaded(colours.deepWater, 0.62f), 0.55f * smooth(46, 0, below));
            // A pale line along the shore, broken up by noise so that it doesn't run all the way
            // round.
            colour = mix(colour, rgb(0xe9f6ea),
                         0.65f * smooth(7, 3, inside) * smooth(0.35f, 0.6f, noise(x / 40.f, y / 30.f, seed + 4)));
            canvas.blend(x, y, mix(earth, colour, smooth(-1, 2, below)), smooth(-2, 1, inside));
        }
    }
    // Must come last, as the strokes lie on the finished water.
    paintRipples(canvas);
}

// Long brush strokes, and short glints in a few places.
void Land::paintRipples(Raster& canvas) const {
    const std::uint32_t seed = recipe.seed + 70;
    Dice dice(seed);
    // One try for every 900 pixels of the canvas; those that don't land well inside water are
    // dropped.
    for (int i = 0, count = canvas.width * canvas.height / 900; i < count; ++i) {
        const Vec2 at{dice.between(0, float(canvas.width)), dice.between(0, float(canvas.height))};
        const float kind = dice.unit(), length = dice.between(30, 110);
        const float glint = clouds(at.x / 190, at.y / 80, seed + 6);
        // The second reading, one bank's height further up, keeps strokes off the strip of earth.
        // The next line tests both ends, so that a stroke of 100 needs water 50 pixels to either
        // side.
        if (water.at(at.x, at.y) < 26 || water.at(at.x, at.y - bank) < 22) continue;
        if (water.at(at.x - length / 2, at.y) < 10 || water.at(at.x + length / 2, at.y) < 10) continue;
        // Below 0.25 the stroke is light, below 0.5 dark. The other half become glints, but only
        // where the cloud value is high, which gathers them in a few places; elsewhere nothing is
        // painted.
        if (kind < 0.5f)
            bristle(canvas, at, length, 7, 0, kind < 0.25f ? colours.shallow : colours.deepWater, 0.35f, i);
        else if (glint > 0.56f) leaf(canvas, at, length * 0.6f, dice.between(1.6f, 3.4f), 0, rgb(0xf4fbe9), 0.75f);
    }
}

void Land::paintChasms(Raster& canvas) const {
    const std::uint32_t seed = recipe.seed + 90;
    for (int y = 0; y < canvas.height; ++y) {
        for (int x = 0; x < canvas.width; ++x) {
            const float inside = chasm.at(float(x), float(y)) + (noise(x / 40.f, y / 40.f, seed) - 0.5f) * 16;
            // Below the far edge, overgrown stones show instead of mist.
            if (inside < -3 || chasm.at(float(x), y - 22.f) < 0) continue;
            // The noise is stretched more in x than in y, so the mist lies in level bands.
            const float drift = clouds(x / 420.f, y / 130.f, seed + 2);
            Ink mist = mix(colours.mistNear, colours.mistFar, smooth(0.3f, 0.68f, drift) * 0.9f);
            mist = mix(mist, shaded(colours.mistNear, 0.55f), 0.6f * smooth(50, 0, inside));
            canvas.blend(x, y, mist, smooth(-3, 0, inside));
            // Full strength where `inside` is between -0.5 and 1.5, fading out towards -3 and 4.
            // The far edge gets no such line, because its pixels were skipped above.
            canvas.blend(x, y, plum, 0.7f * smooth(3.5f, 1, std::fabs(inside - 0.5f)));  // a sharp near edge
        }
    }
}

// Grass stands in patches and beside paths.
float Land::chanceOfGrass(Vec2 at) const {
    const std::uint32_t seed = recipe.seed + 110;
    const float drift = smooth(0.56f, 0.74f, clouds(at.x / 170, at.y / 110, seed + 3));
    // Near a path, paving and water at once the three terms could add up to 3, so the sum is
    // capped at 1 below. The chance thus peaks at 0.785 before the palette's factor.
    const float rim = smooth(-34, -12, path.at(at.x, at.y)) + smooth(-30, -8, paving.at(at.x, at.y)) +
                      smooth(-60, -20, water.at(at.x, at.y));
    return (0.015f + 0.42f * drift +
            0.35f * std::min(1.f, rim) * smooth(0.42f, 0.62f, noise(at.x / 90, at.y / 70, seed + 4))) *
           colours.grass;
}

void Land::paintGrowth(Raster& canvas) const {
    constexpr float step = 13;
    Dice dice(recipe.seed + 110);
    const auto growAt = [&](Vec2 at) {
        // Drawn before the place is tested, so rejected places use up these two numbers as well.
        const float chance = dice.unit(), size = dice.between(0.7f, 1.25f);
        const float trodden = path.at(at.x, at.y), stone = paving.at(at.x, at.y);
        if (!isLand(at.x, at.y) || water.at(at.x, at.y) > -8) return;
        // Path values up to 6 fall through to the grass below, so tufts can overlap the path's
        // rim.
        if (trodden > 6 || stone > 0) {  // a few flat pebbles on the path
            if (trodden > 6 && stone < -20 && chance < 0.012f) paintPebble(colours, canvas, at, dice.between(2.5f, 6));
            return;
        }
        if (chance > chanceOfGrass(at)) return;
        // Tufts take their colours from the ground under them, so they blend in wherever the
        // ground changes tone.
        const Ink base = groundColour(at.x, at.y);
        const Tuft tuft{at, size, base, mix(base, rgb(0x3a6a4c), 0.42f), mix(base, rgb(0xe6e48c), 0.34f)};
        dot(canvas, at + Vec2{2, 1}, 13 * size, 5 * size, tuft.dark, 0.35f, 0.9f);
        if (dice.below(7) == 0) paintBroadLeaves(canvas, tuft);
        else paintBlades(canvas, tuft, dice);
    };
    // Rows are 10.4 pixels apart and each place moves by up to 13 either way, which hides the
    // lattice. Going down the canvas, nearer tufts mostly overlap farther ones.
    for (float y = 0; y < canvas.height; y += step * 0.8f) {
        for (float x = 0; x < canvas.width; x += step)
            growAt({x + dice.between(-step, step), y + dice.between(-step, step)});
    }
    // After the grass, so that tufts don't cover the flowers.
    for (const Item& item : recipe.items) {
        if (item.kind == "flowers") paintFlowers(*this, item, canvas, dice);
    }
}

}
