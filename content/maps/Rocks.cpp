// Rocks are cut from a block by random planes; cliffs are rows of tall rocks.
#include "content/maps/Things.h"

#include <array>

namespace content::maps {

namespace {

// A plane that cuts the rock.
struct Cut {
    // Of unit length and pointing out of the rock: the stone is where normal.dot(q) <= distance
    // holds for every cut.
    Vec3 normal;
    float distance, light;
    Ink colour;
    float slope;  // how much the face is turned towards the eye
    Vec2 rise;    // how the face's depth changes across the picture
    // How far the plane is from `p`, along the line of sight
    float depthAt(Vec3 p) const { return (distance - normal.dot(p)) / slope; }
};

struct RockShape {
    float radius, height;
    float fade = 0;    // below this height the stone dissolves into mist
    float growth = 0;  // how green its top is
};

// The stone is what all the cuts leave standing. The constructor draws the planes from the dice,
// and paint works out for each pixel where the line of sight enters and leaves them, so no mesh is
// built. The order of the draws is part of the look: one draw more or less changes the rest of
// this rock and those cut later from the same dice.
class Rock {
public:
    Rock(const Land& land, const RockShape& shape, Dice& dice)
        : colours_(land.colours), land_(land), shape_(shape), grainSeed_(dice.next() & 1023) {
        const float radius = shape.radius, height = shape.height;
        constexpr int sides = 8;
        for (int i = 0; i < sides; ++i) {
            const float angle = (i + dice.between(-0.36f, 0.36f)) * fullTurn / sides;
            // Sides lean inwards towards the top, less so on a tall rock: with radius 40 and
            // height 160 the upward part is at most 0.32 * 0.25 = 0.08.
            const Vec3 normal{std::cos(angle), std::sin(angle),
                              dice.between(0.02f, 0.32f) * std::min(1.f, radius / height)};
            cut(normal, radius * dice.between(0.78f, 1.02f), dice);
        }
        for (int i = 0; i < 6; ++i) {  // bevels between the sides and the top
            const float angle = (i + dice.between(-0.4f, 0.4f)) * fullTurn / 6;
            // Must have unit length here already, as the distance below is worked out from
            // normal.z.
            const Vec3 normal = Vec3{std::cos(angle), std::sin(angle), dice.between(0.7f, 1.5f)}.unit();
            // The plane goes through a point that lies a little below the top and 0.55 to 0.8 of
            // the radius out from the axis.
            const float up = normal.z * (height - std::min(radius, height) * dice.between(0, 0.28f));
            cut(normal, up + std::sqrt(1 - normal.z * normal.z) * radius * dice.between(0.55f, 0.8f), dice);
        }
        const float lean = dice.between(-0.12f, 0.12f);
        // An almost level top, then the ground plane, without which the stone would go on below z
        // = 0.
        cut({lean, dice.between(0, 0.16f), 1}, height, dice);
        cut({0, 0, -1}, 0, dice);
    }

    void paint(Raster& canvas, Vec2 origin, Vec2 place) const {
        const Vec2 foot = place + origin;
        const float radius = shape_.radius;
        const int left = std::max(0, int(foot.x - radius * 1.5f));
        const int right = std::min(canvas.width - 1, int(foot.x + radius * 1.5f));
        const int top = std::max(0, int(foot.y - shape_.height * heightScale - radius));
        const int bottom = std::min(canvas.height - 1, int(foot.y + radius));
        for (int y = top; y <= bottom; ++y) {
            for (int x = left; x <= right; ++x) {
                const Hit hit = hitAt(x, y, foot);
                // Half a pixel outside still counts, as paintPixel gives the rim partial cover
                // there.
                if (hit.edge >= -0.5f) paintPixel(canvas, x, y, hit, origin);
            }
        }
    }

private:
    // What the eye sees through a pixel.
    struct Hit {
        const Cut *face = nullptr, *next = nullptr;  // next: the face beyond the nearest ridge
        Vec3 at;
        float edge = -1;  // the distance to the outline, in the picture's pixels; less than 0: outside
        float ridge = 0;  // the distance to the next face
    };

    void cut(Vec3 normal, float distance, Dice& dice) {
        normal = normal.unit();
        const float light = clamp01(normal.dot(towardsSun) * 0.62f + 0.36f + dice.between(-0.07f, 0.07f));
        float slope = normal.dot(towardsEye);
        // Faces seen edge-on count as barely turned towards the eye, so that the divisions by
        // slope stay finite.
        if (std::fabs(slope) < 0.01f) slope = 0.01f;
        Ink colour = mix(colours_.rockDark, colours_.rockLight, light);
        if (normal.z > 0.8f) colour = mix(colour, colours_.moss, shape_.growth);
        // The change of depthAt for one pixel across and one down, which hitAt needs to turn gaps
        // in depth into pixels.
        const Vec2 rise = Vec2{normal.x, normal.y * groundScale - normal.z * heightScale} * (-1 / slope);
        cuts_.push_back({normal, distance, light, colour, slope, rise});
    }

    // The faces on a line of sight, and how far they are.
    struct Faces {
        const Cut *nearest, *next = nullptr, *back;  // next: the second nearest one
        float nearestDepth = 1e9f, nextDepth = 1e9f, backDepth = -1e9f;
    };
    // Depth grows towards the eye. A line of sight is in the stone below every front face and
    // above every back face, so the lowest front and the highest back one bound it; if they are
    // the wrong way round, it misses. Front depths of 30, 20 and 25 leave 20 as the nearest and 25
    // as the next.
    Faces facesAt(Vec3 p) const {
        Faces faces{.nearest = &cuts_[0], .back = &cuts_[0]};
        for (const Cut& cut : cuts_) {
            const float depth = cut.depthAt(p);
            if (cut.slope <= 0) {
                if (depth <= faces.backDepth) continue;
                faces.back = &cut;
                faces.backDepth = depth;
            } else if (depth < faces.nearestDepth) {
                // The first front face pushes out the placeholder `&cuts_[0]` at depth 1e9, so
                // `next` can be set without being a true second face. That is why hitAt also tests
                // nextDepth.
                faces.next = std::exchange(faces.nearest, &cut);
                faces.nextDepth = std::exchange(faces.nearestDepth, depth);
            } else if (depth < faces.nextDepth) {
                faces.next = &cut;
                faces.nextDepth = depth;
            }
        }
        return faces;
    }

    Hit hitAt(int x, int y, Vec2 foot) const {
        // Slightly uneven edges look drawn.
        const float across = x + 0.5f - foot.x + (noise(x / 13.f, y / 13.f, grainSeed_) - 0.5f) * 5;
        const float down = y + 0.5f - foot.y + (noise(x / 11.f, y / 15.f, grainSeed_ + 1) - 0.5f) * 5;
        const Vec3 p{across, down * groundScale, -down * heightScale};
        const Faces faces = facesAt(p);
        // Counted in pixels, lines are equally thick on steep and flat faces.
        const auto inPixels = [](float gap, const Cut& one, const Cut& other) {
            // The gap divided by how fast it closes: a gap of 6 that shrinks by 2 a pixel ends 3
            // pixels away. The floor covers nearly parallel faces, where the divisor would
            // approach 0.
            return gap / std::max(0.2f, (one.rise - other.rise).length());
        };
        Hit hit{.face = faces.nearest,
                .edge = inPixels(faces.nearestDepth - faces.backDepth, *faces.nearest, *faces.back)};
        if (hit.edge < -0.5f) return hit;
        // Another face can close the gap sooner than the nearest pair. If that pair has a gap of
        // 10 closing by 1 a pixel, a front face with a gap of 12 closing by 4 puts the outline 3
        // pixels away, not 10.
        for (const Cut& cut : cuts_) {
            const float depth = cut.depthAt(p);
            const bool isFront = cut.slope > 0;
            const float gap = isFront ? depth - faces.backDepth : faces.nearestDepth - depth;
            hit.edge = std::min(hit.edge, inPixels(gap, cut, isFront ? *faces.back : *faces.nearest));
        }
        hit.at = p + towardsEye * faces.nearestDepth;
        if (faces.next && faces.nextDepth < 1e8f) {
            hit.next = faces.next;
            hit.ridge = inPixels(faces.nextDepth - faces.nearestDepth, *faces.nearest, *faces.next);
        }
        return hit;
    }

    void paintPixel(Raster& canvas, int x, int y, const Hit& hit, Vec2 origin) const {
        const Cut& face = *hit.face;
        // The brush strokes run down the rock.
        const float grain = noise(x / 7.f + hit.at.z * 0.02f, y / 26.f, grainSeed_ + 2) * 0.6f +
                            noise(x / 30.f, y / 22.f, grainSeed_ + 3) * 0.6f - 0.6f;
        Ink colour = shaded(face.colour, 1 + 0.30f * grain);
        if (hit.next) {
            const bool isLit = face.light + hit.next->light > 0.95f;
            colour = mix(colour, isLit ? rgb(0xfff0cf) : plum, (isLit ? 0.46f : 0.42f) * smooth(4.5f, 0.5f, hit.ridge));
        }
        colour = mix(colour, mix(colours_.rockDark, plum, 0.4f),
                     0.55f * smooth(shape_.radius * 0.4f, 0, hit.at.z));  // damp and dark at the foot
        // A grown-over top melts into the ground around it.
        const float turf = shape_.height - shape_.radius * (0.12f + 0.3f * noise(x / 8.f, y / 40.f, grainSeed_ + 4));
        // Only a growth above 0.8 qualifies, so crags with their 0.85 do, and the rocks of addRock
        // and addSpire do not.
        const bool isBrink = shape_.growth > 0.8f && (face.normal.z > 0.4f || hit.at.z > turf);
        // Replaces the stone colour worked out so far. Taking off `origin` gives the place on the
        // map, so the colour matches the ground there.
        if (isBrink) colour = shaded(land_.groundColour(x - origin.x, y - origin.y), 0.80f + 0.24f * face.light);
        const float rising = shape_.fade > 0 ? smooth(0, shape_.fade, hit.at.z) : 1;
        colour = mix(colours_.mistNear, colour, rising);
        // The outline weakens with the mist, and a brink has none, or a dark line would part it
        // from the ground.
        colour = mix(colour, plum, isBrink ? 0 : 0.85f * smooth(3.2f, 1.4f, hit.edge) * rising);
        // On the outline itself, at edge 0, stone covers half the pixel; a brink instead fades in
        // over 16 pixels.
        const float cover = isBrink ? smooth(0, 16, hit.edge) : clamp01(hit.edge + 0.5f);
        // With a fade of 100, the stone is opaque from z = 60 but keeps some of the mist's colour
        // up to 100.
        canvas.blend(x, y, colour, cover * (shape_.fade > 0 ? smooth(0, shape_.fade * 0.6f, hit.at.z) : 1));
    }

    const Palette& colours_;
    const Land& land_;
    const RockShape shape_;
    const std::uint32_t grainSeed_;
    std::vector<Cut> cuts_;
};

}

// The shadow and the blocked oval are entered at once, while the painting is handed to the stage
// as a function. That function makes its dice from the seed inside, so that each run paints the
// same rocks, and it refers to stage.land, which must still exist then.
void addRock(Stage& stage, Vec2 foot, float size, std::uint32_t seed, float tall) {
    const Land& land = stage.land;
    stage.land.castShadow(foot + Vec2{size * 0.45f, 0}, size * 1.35f, size * 0.62f, 0.75f);
    stage.grid.blockOval(foot, size * 0.85f, size * 0.5f);
    const float height = size * 1.15f * tall;
    stage.add(foot.y + size * 0.3f, foot - Vec2{size * 2.3f, height + size * 1.2f},
              foot + Vec2{size * 2.3f, size * 1.2f}, [=, &land](Raster& canvas, Vec2 origin) {
        Dice dice(seed);
        const auto paint = [&](Vec2 beside, const RockShape& shape) {
            Rock(land, shape, dice).paint(canvas, origin, foot + beside);
        };
        // From back to front, as each rock can cover the one before. All three share one dice, so
        // a swap would change their shapes too.
        paint({size * 0.62f, -size * 0.12f}, {.radius = size * 0.6f, .height = height * 0.62f, .growth = 0.6f});
        paint({0, 0}, {.radius = size, .height = height, .growth = 0.6f});
        paint({-size * 0.85f, size * 0.3f}, {.radius = size * 0.42f, .height = height * 0.36f, .growth = 0.3f});
    });
}

namespace {

// Grass hangs over the brink, dark below, lit above.
void paintHangingGrass(Raster& canvas, Vec2 top, float radius, Ink ground, Dice& dice) {
    for (int i = 0; i < 90; ++i) {
        const float x = dice.between(-0.95f, 0.95f), row = i / 90.f;
        // Follows the front rim of an oval: with a radius of 50, the first tufts in the middle
        // hang about 34 down. Later ones sit up to 20 higher and cover the darker ones.
        const float down = radius * (0.40f * std::sqrt(1 - x * x) + 0.16f) + 6 - 20 * row + dice.between(-4, 4);
        const float length = dice.between(9, 19), angle = rightAngle - x * 0.3f + dice.between(-0.4f, 0.4f);
        leaf(canvas, top + Vec2{x * radius, down}, length, 4.5f, angle,
             shaded(ground, 0.70f + 0.34f * row + dice.between(-0.04f, 0.04f)), 0.85f);
    }
}

// One of the rocks that form a cliff. `top`: on its upper edge
void addCrag(Stage& stage, Vec2 top, float radius, float height, bool isInMist, std::uint32_t seed) {
    const Vec2 foot = top + Vec2{0, height * heightScale + radius * 0.15f};
    if (!isInMist) stage.land.castShadow(foot + Vec2{34, 10}, radius * 1.7f, radius * 0.9f, 0.7f);
    // A chasm's walls are painted before all other things.
    stage.add(isInMist ? top.y - 1e5f : foot.y, foot - Vec2{radius * 1.6f, height + radius * 1.2f},
              foot + Vec2{radius * 1.6f, radius * 1.2f}, [=, &land = stage.land](Raster& canvas, Vec2 origin) {
        Dice dice(seed);
        const RockShape shape{
            .radius = radius, .height = height, .fade = isInMist ? height * 0.8f : 0, .growth = 0.85f};
        Rock(land, shape, dice).paint(canvas, origin, foot);
        if (land.colours.grass >= 0.3f)
            paintHangingGrass(canvas, top + origin, radius, land.groundColour(top.x, top.y - 20), dice);
    });
}

// Sets crags 30 to 62 apart along the edge. What is left over carries into the next piece, so that
// the spacing runs on round corners: if `along` reaches 135 on a piece of length 100, the
// following one starts at 35. A piece of length 0 is passed over before anything divides by it.
void addCrags(Stage& stage, const std::vector<Vec2>& edge, float height, bool isInMist, std::uint32_t seed) {
    Dice dice(seed);
    float along = 0;
    for (std::size_t i = 0; i + 1 < edge.size(); ++i) {
        const Vec2 way = edge[i + 1] - edge[i];
        const float length = way.length();
        for (; along < length; along += dice.between(30, 62)) {
            const float radius = dice.between(40, 78), high = height * dice.between(0.86f, 1.06f);
            const Vec2 top = edge[i] + way * (along / length) + Vec2{0, dice.between(-8, 16)};
            addCrag(stage, top, radius, high, isInMist, dice.next());
        }
        along -= length;
    }
}

}

void addCliff(Stage& stage, const std::vector<Vec2>& edge, float height, std::uint32_t seed) {
    std::vector<Vec2> wall = edge;
    // Goes back along the edge, lower by the height of the face, to close the outline: three
    // points make six corners.
    for (std::size_t i = edge.size(); i-- > 0;) wall.push_back(edge[i] + Vec2{0, height * heightScale + 40});
    stage.grid.block(wall);
    addCrags(stage, edge, height, false, seed);
}

void addShore(Stage& stage, const std::vector<Vec2>& outline, std::uint32_t seed) {
    Dice dice(seed);
    float next = 60;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 from = outline[i], way = outline[(i + 1) % outline.size()] - from;
        // One gap in four is longer by 170, which leaves bare stretches between groups of rocks.
        for (; next < way.length(); next += dice.between(26, 60) + (dice.below(4) ? 0.f : 170.f)) {
            const Vec2 at = from + way * (next / way.length()) + Vec2{dice.between(-8, 8), dice.between(-4, 8)};
            // A skipped spot draws no size or seed, so a changed path also changes the rocks that
            // come after it.
            if (stage.land.path.at(at.x, at.y) >= -10 || stage.land.paving.at(at.x, at.y) >= -20) continue;
            const float size = dice.between(9, 25);
            addRock(stage, at, size, dice.next());
        }
        next -= way.length();
    }
}

namespace {

bool isOnBridge(const Recipe& recipe, Vec2 at) {
    return std::ranges::any_of(recipe.items, [&](const Item& item) {
        return item.kind == "bridge" && distanceTo(item.points, false, at) < 110;
    });
}

// Along the near brink of a chasm.
void addLooseStones(Stage& stage, Vec2 from, Vec2 to, Dice& dice) {
    const Land& land = stage.land;
    const float length = (to - from).length();
    for (float t = 0; t < length; t += dice.below(3) ? dice.between(26, 70) : dice.between(160, 420)) {
        const Vec2 at = from + (to - from) * (t / length) + Vec2{0, 12};
        if (isOnBridge(land.recipe, at) || land.path.at(at.x, at.y) >= -20 || land.paving.at(at.x, at.y) >= -40)
            continue;
        // From 12 to 56, with small ones favoured: a draw of 0.5 gives 12 + 44 * 0.218, or about
        // 21.6.
        const float size = 12 + 44 * std::pow(dice.unit(), 2.2f);
        addRock(stage, at, size, dice.next());
    }
}

}

// Splits the closed outline into far sides, which get walls, and the others, which get loose
// stones. Far sides in a row share one run, so two of them give three points and one unbroken row
// of crags. The outline must have at least one point.
void addChasmWalls(Stage& stage, const std::vector<Vec2>& outline, float height, std::uint32_t seed) {
    Dice dice(seed);
    std::vector<Vec2> run;
    const auto finish = [&] {
        if (run.size() > 1) addCrags(stage, run, height, true, dice.next());
        run.clear();
    };
    const std::size_t count = outline.size();
    for (std::size_t i = 0; i <= count; ++i) {  // count: the first side again, so that a cliff there has no gap
        const Vec2 a = outline[i % count], b = outline[(i + 1) % count], middle = (a + b) * 0.5f;
        // A far side has the chasm just below it in the picture and ground just above.
        const bool isFarSide = inside(outline, middle + Vec2{0, 6}) && !inside(outline, middle - Vec2{0, 6});
        if (isFarSide) {
            if (run.empty()) run.push_back(a);
            run.push_back(b);
        } else {
            finish();
            addLooseStones(stage, a, b, dice);
        }
    }
    finish();
}

void addSpire(Stage& stage, Vec2 foot, float height, std::uint32_t seed) {
    const float radius = height * 0.2f;
    // The orders form bands: chasm walls at -1e5, spires at -8e4, waterfalls at -7e4. With y
    // between 0 and 8000, things sort by y within their band and never reach the next one.
    stage.add(foot.y - 8e4f, foot - Vec2{radius * 2.6f, height}, foot + Vec2{radius * 2.6f, radius * 1.2f},
              [=, &land = stage.land](Raster& canvas, Vec2 origin) {
        Dice dice(seed);
        for (auto [x, high, wide] :
             {std::array{0.9f, 0.62f, 0.7f}, {-0.85f, 0.5f, 0.6f}, {0.f, 1.f, 1.f}, {0.45f, 0.36f, 0.6f}}) {
            const RockShape shape{
                .radius = radius * wide, .height = height * high, .fade = height * high * 0.75f, .growth = 0.5f};
            Rock(land, shape, dice).paint(canvas, origin, foot + Vec2{x * radius, 0});
        }
    });
}

void addWaterfall(Stage& stage, Vec2 brink, float width, float height, std::uint32_t seed) {
    stage.add(brink.y - 7e4f, brink - Vec2{width * 1.6f, 40}, brink + Vec2{width * 1.6f, height * 1.25f},
              [=](Raster& canvas, Vec2 origin) {
        Dice dice(seed);
        const Vec2 top = brink + origin;
        const Ink tones[] = {rgb(0x5f9fb0), rgb(0x93c8ce), rgb(0xc9e8e6), rgb(0xf6fdf6)};
        // A width of 40 makes 200 strands: the first 40 keep the darkest tone, and the last 40,
        // painted over the others, may take the brightest.
        for (int i = 0; i < int(width * 5); ++i) {
            const float x = dice.between(-1, 1), t = dice.unit(), length = dice.between(50, 120);
            // The water begins in the river's colour and whitens as it falls.
            const int brightest = i < width ? 0 : i < width * 2.2f ? 1 : i < width * 4 ? 2 : 3;
            // Strands bow outwards over the brink, then fall straight and tear apart.
            const Vec2 at = top + Vec2{x * width * (0.42f + 0.12f * t), -8 + t * height + 16 * (1 - x * x)};
            // `t * 22` holds the tone down near the brink, so the brightest one appears only from
            // t = 3/22, about 0.14 of the fall.
            leaf(canvas, at, length, dice.between(3, 8) * (1 - 0.4f * std::fabs(x)), rightAngle + x * 0.05f,
                 tones[std::min(brightest, int(t * 22))], 0.8f * smooth(1.05f, 0.6f, t));
        }
        for (int i = 0; i < 60; ++i) {  // spray
            const float radius = dice.between(18, 62);
            const Vec2 at = top + Vec2{dice.between(-1, 1) * width, height * dice.between(0.82f, 1.08f)};
            dot(canvas, at, radius * 1.4f, radius * 0.7f, rgb(0xeef8f4), 0.22f, 1);
        }
    });
}

}
