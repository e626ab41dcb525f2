/*
 * Puts trees, bushes, bamboo and lotus on a Stage. Trees, bushes and bamboo cast their shadow and
 * block the ground at their foot at once, while lotus does neither; the picture itself is left to
 * a callback given to stage.add. Each callback makes a fresh Dice from the seed, so the random
 * choices depend on the seed and not on when the painting happens. The order of the draws is
 * therefore part of the look: one draw more or less changes whatever comes after it. Canvas y
 * grows downwards, so negative offsets go up, and things further back are painted first.
 */
#include "content/maps/Plants.h"

namespace content::maps {

namespace {

// A tree while it is painted. Places are on the canvas.
class Tree {
public:
    // Members are set in the order of their declaration, so the foliage takes its share of the
    // dice before the lean does. The shape is fixed here; paint() then goes on with the same dice.
    Tree(const TreeKind& kind, Vec2 root, float height, Dice& dice)
        : kind_(kind), root_(root), height_(height), thick_(height * (kind.hasTiers ? 0.062f : 0.074f)), dice_(dice),
          foliage_(kind.foliage.varied(dice, kind.varies)) {
        const float lean = dice.between(-0.1f, 0.1f) * height;
        // With a height of 300 the trunk ends 276 above the root for a tiered tree, but 120 above
        // it for a round crown, where boughs take over.
        fork_ = root + Vec2{lean, -height * (kind.hasTiers ? 0.92f : 0.40f)};
        heart_ = root + Vec2{lean * 1.3f, -height * 0.66f};
        // The trunk must come first, because growTiers() reads it back as wood_[0].
        growTrunk();
        if (kind.hasTiers) growTiers();
        else growCrown();
    }

    // `groundAt`: the ground's colour, so many pixels to the right of the root
    template <class GroundAt> void paint(Raster& canvas, GroundAt groundAt) {
        // Later layers cover earlier ones: grass over the trunk's foot, leaves over the boughs,
        // twigs over the crown. paintClumps() takes its list by value, so clumps_ is still as it
        // was grown when paintTwigs() gets it.
        paintWood(canvas, wood_, dice_);
        paintGrass(canvas, groundAt);
        paintClumps(canvas, clumps_, foliage_, kind_.leaves, kind_.leafSize, dice_);
        if (kind_.hasTwigs) paintTwigs(canvas);
    }

private:
    void growTrunk() {
        const float sag = dice_.between(0.07f, 0.14f) * (dice_.below(2) ? 1.f : -1.f);
        wood_.push_back(bent(root_, fork_, sag, thick_ * 1.25f, thick_ * (kind_.hasTiers ? 0.35f : 0.8f), dice_));
        // The outer roots run wide but end just 0.09 of the thickness below the root point, the
        // one at -0.3 ends 0.265 below it. That makes the foot look round instead of cut off along
        // a line.
        for (float side : {-1.f, -0.3f, 0.45f, 1.f}) {  // the foot spreads into roots
            const Vec2 from{side * thick_ * 0.34f, -thick_ * 1.1f};
            const Vec2 to{side * thick_ * 1.05f, thick_ * (0.34f - 0.25f * std::fabs(side))};
            wood_.push_back(bent(root_ + from, root_ + to, 0.12f * side, thick_ * 0.62f, thick_ * 0.3f, dice_));
        }
    }

    // Flat tiers on long boughs.
    void growTiers() {
        // A copy, not a reference: the push_back calls below can move the contents of wood_ and
        // would leave a reference to its first limb dangling.
        const std::vector<Vec2> trunk = wood_[0].line;
        float side = dice_.below(2) ? 1.f : -1.f;
        for (int i = 0; i < 6; ++i, side = -side) {
            const float up = 0.36f + 0.125f * i;
            // The share rises from 0.36 to 0.985, so the index stays inside the line. With 21
            // points the lowest bough starts at point 7 and the highest at point 19.
            const Vec2 from = trunk[std::size_t(up * (trunk.size() - 1))];
            // Sides alternate, and boughs shorten from 0.36 to 0.15 of the height before the dice
            // vary them, which gives the tree its taper.
            const Vec2 to = from + Vec2{side * height_ * (0.36f - 0.042f * i) * dice_.between(0.75f, 1.1f),
                                        -height_ * dice_.between(0, 0.05f)};
            wood_.push_back(bent(from, to, 0.1f * side, thick_ * (0.5f - 0.05f * i), 3, dice_));
            const float rx = height_ * (0.2f - 0.017f * i) * dice_.between(0.9f, 1.1f);
            // Light comes from the upper left: higher tiers are brighter, and those on the right
            // lose 0.2 where those on the left gain it. The lowest tier has -0.55 on the right,
            // the highest 0.45 on the left.
            const float light = -0.35f + 0.12f * i - side * 0.2f;
            clumps_.push_back({to + Vec2{0, -height_ * 0.03f}, rx, rx * 0.36f, light});
            // A smaller, brighter clump sits higher and nearer the trunk, so that a tier looks
            // heaped and not like a single flat plate.
            clumps_.push_back({to + Vec2{-side * rx * 0.55f, -height_ * 0.065f}, rx * 0.7f, rx * 0.32f, light + 0.15f});
        }
        clumps_.push_back({fork_ + Vec2{0, -height_ * 0.02f}, height_ * 0.13f, height_ * 0.055f, 0.5f});
        clumps_.push_back({fork_ + Vec2{height_ * 0.03f, height_ * 0.05f}, height_ * 0.17f, height_ * 0.055f, 0.25f});
    }

    void growCrown() {
        constexpr int count = 13;
        for (int i = 0; i < count; ++i) {
            // The step is the golden angle in radians. Together with the square root it spreads
            // the clumps evenly over a disc without visible rows; `away` runs from about 0.15 to
            // 0.97, so the middles stay inside the oval.
            const float angle = i * 2.39996f + dice_.between(-0.3f, 0.3f), away = std::sqrt((i + 0.3f) / count);
            const Vec2 out{std::cos(angle) * away, std::sin(angle) * away};
            const Vec2 at = heart_ + Vec2{out.x * height_ * 0.37f, out.y * height_ * 0.25f};
            const float size = height_ * dice_.between(0.105f, 0.17f);
            // Up and to the left is bright: a clump at (-0.7, -0.7) gets about 0.91, its opposite
            // -0.91.
            clumps_.push_back({at, size * 1.12f, size * 0.8f, -0.55f * out.x - 0.75f * out.y});
            // Clumps 1, 4, 7 and 10 get a bough, which starts 4 below the fork so that it overlaps
            // the end of the trunk.
            if (i % 3 != 1) continue;
            const float sag = dice_.between(-0.12f, 0.12f);
            wood_.push_back(bent(fork_ + Vec2{0, 4}, at, sag, thick_ * 0.6f, thick_ * 0.2f, dice_));
        }
    }

    // Grass hides the trunk's foot.
    template <class GroundAt> void paintGrass(Raster& canvas, GroundAt groundAt) {
        for (int i = 0; i < 34; ++i) {
            const float x = dice_.between(-1.5f, 1.5f) * thick_, length = dice_.between(8, 17);
            // The first 20 blades are dark, and the 14 painted over them are close to the ground's
            // own colour, so the tuft blends into the land around it.
            const Ink green = shaded(groundAt(x), i < 20 ? 0.66f : 0.92f);
            // Follows the front edge of an oval around the foot: blades in the middle stand 0.42
            // of the thickness lower, those at the ends hardly lower at all. The max() keeps the
            // root from seeing a negative number.
            const float round = std::sqrt(std::max(0.f, 1 - x * x / (thick_ * thick_ * 2.3f)));
            leaf(canvas, root_ + Vec2{x, thick_ * 0.42f * round + 4 - length * 0.3f}, length, 3.4f,
                 -rightAngle + dice_.between(-0.5f, 0.5f), green, 0.9f);
        }
    }

    void paintTwigs(Raster& canvas) {
        // From back to front, so that twigs of lower clumps hang over those of higher ones.
        std::sort(clumps_.begin(), clumps_.end(), [](const Clump& a, const Clump& b) { return a.at.y < b.at.y; });
        for (const Clump& clump : clumps_) {
            for (int i = 0; i < 8; ++i) {
                const Vec2 from = clump.at + Vec2{dice_.between(-clump.rx, clump.rx), clump.ry * 0.2f};
                const float length = height_ * dice_.between(0.12f, 0.36f);
                const float tone = 1.3f + clump.light + dice_.between(0, 1.4f);
                // Leaves are 13 long but 6 apart, so they overlap into an unbroken strand. The
                // tone falls by one step from top to tip; Foliage::tone() clamps it, so strong
                // light or deep shade can't leave the table.
                for (float down = 0; down < length; down += 6) {
                    const Vec2 at = from + Vec2{std::sin(down * 0.02f + i) * 3 + dice_.between(-2, 2), down};
                    leaf(canvas, at, 13, 3.6f, rightAngle + dice_.between(-0.45f, 0.45f),
                         foliage_.tone(tone + 0.6f - down / length), 0.95f);
                }
            }
        }
    }

    // The kind and the dice are borrowed, so both must outlive the tree.
    const TreeKind& kind_;
    const Vec2 root_;
    const float height_, thick_;
    Dice& dice_;
    const Foliage foliage_;
    Vec2 fork_, heart_;  // where the crown begins, and its middle
    std::vector<Limb> wood_;
    std::vector<Clump> clumps_;
};

}

// The callback keeps references to `kind` and to the stage's land, so both must still exist when
// it runs. Foot, height and seed are copied.
void addTree(Stage& stage, const TreeKind& kind, Vec2 foot, float height, std::uint32_t seed) {
    const float reach = height * 0.66f + 10;  // leaves of small trees are as large as those of others
    // The shadow has dice of its own, so changing its draws leaves the tree's shape alone.
    Dice shape(seed);
    for (int i = 0; i < 9; ++i) {  // the crown's shadow is as lumpy as the crown
        const Vec2 at = foot + Vec2{height * (0.02f + 0.055f * i), height * shape.between(-0.08f, 0.14f)};
        const float rx = height * shape.between(0.12f, 0.2f), ry = height * shape.between(0.05f, 0.1f);
        stage.land.castShadow(at, rx, ry, 0.62f);
    }
    stage.land.castShadow(foot + Vec2{4, 0}, height * 0.13f, height * 0.05f, 0.85f);
    // Just the trunk's foot is blocked, 18 by 12 for a height of 300; the ground under the crown
    // stays open.
    stage.grid.blockOval(foot, height * 0.06f, height * 0.04f);
    stage.add(foot.y, foot - Vec2{reach, height * 1.22f}, foot + Vec2{reach, 34},
              [foot, height, seed, &kind, &land = stage.land](Raster& canvas, Vec2 origin) {
        Dice dice(seed);
        Tree tree(kind, foot + origin, height, dice);
        // The tree is built in canvas places, but the land is asked in its own, so `origin` must
        // not be added here.
        tree.paint(canvas, [&](float x) { return land.groundColour(foot.x + x, foot.y); });
    }, Behind::veiled);
}

void addBush(Stage& stage, Vec2 foot, float size, std::uint32_t seed) {
    stage.land.castShadow(foot + Vec2{size * 0.25f, 0}, size * 1.2f, size * 0.5f, 0.7f);
    stage.grid.blockOval(foot - Vec2{0, size * 0.15f}, size * 0.6f, size * 0.3f);
    stage.add(foot.y, foot - Vec2{size * 1.8f, size * 1.8f}, foot + Vec2{size * 1.8f, size * 0.7f},
              [=](Raster& canvas, Vec2 origin) {
        Dice dice(seed);
        const Vec2 at = foot + origin;
        // Top, left, right and front. The top and left clumps are bright and the right one dark,
        // to match a shadow that is shifted to the right.
        const std::vector<Clump> clumps{{at + Vec2{0, -size * 0.8f}, size * 0.62f, size * 0.46f, 0.4f},
                                        {at + Vec2{-size * 0.62f, -size * 0.4f}, size * 0.55f, size * 0.4f, 0.3f},
                                        {at + Vec2{size * 0.6f, -size * 0.38f}, size * 0.55f, size * 0.4f, -0.3f},
                                        {at + Vec2{0, -size * 0.22f}, size * 0.6f, size * 0.36f, 0}};
        const Foliage foliage = treeKinds[0].foliage.varied(dice, 1);
        paintClumps(canvas, clumps, foliage, LeafKind::leaves, 7.5f, dice);
        // Two of three bushes end here, so anything meant for all bushes has to be painted before
        // this line.
        if (dice.below(3)) return;
        for (int i = 0; i < 12; ++i) {  // every third one is in blossom
            const Vec2 blossom{dice.between(-size, size * 0.8f), -size * dice.between(0.2f, 1.05f)};
            dot(canvas, at + blossom, 3.4f, 3, i % 3 ? rgb(0xffe3e0) : rgb(0xf4a3b4), 1, 0.3f);
        }
    });
}

namespace {

constexpr int bambooJoints = 9;
const Foliage bambooLeaves{{rgb(0x20403f), rgb(0x33624c), rgb(0x568c52), rgb(0x90b960), rgb(0xd9e38c)}};

struct Stem {
    Vec2 root;
    float height, lean;
    float near;  // 0: at the back, 1: in front
    Ink green;
    // Joint 0 is the root and joint 9 the tip. The lean grows with the square of the way up, so a
    // stem starts upright and bends near its top, sinking a little as it does. Height 330 and lean
    // 50 put the tip at (50, -315), but joint 3 at about (5.6, -108).
    Vec2 joint(int i) const {
        const float up = i / float(bambooJoints);
        return root + Vec2{lean * up * up, -height * up + std::fabs(lean) * 0.3f * up * up};
    }
};

void paintStem(Raster& canvas, const Stem& stem, float thick) {
    for (int i = 0; i < bambooJoints; ++i) {
        const Vec2 from = stem.joint(i), to = stem.joint(i + 1);
        const float width = thick * (1 - 0.07f * i);
        const Vec2 dark{width * 0.28f, 0}, lit{-width * 0.22f, 0}, half{width * 0.6f, 0};
        // The outline goes first and wider than the stem, so a rim of it stays visible. Shade on
        // the right and a gleam on the left follow, and last the ring, which has to cover the seam
        // with the piece below.
        line(canvas, from, to, width + 3.5f, width + 3, plum, 0.9f);
        line(canvas, from, to, width, width * 0.95f, stem.green);
        line(canvas, from + dark, to + dark, width * 0.4f, width * 0.4f, shaded(stem.green, 0.68f), 0.8f);
        line(canvas, from + lit, to + lit, width * 0.25f, width * 0.25f, mix(stem.green, rgb(0xf1f0b0), 0.65f), 0.9f);
        line(canvas, from - half, from + half, 2.6f, 2.6f, mix(stem.green, plum, 0.55f));
    }
}

// Long leaves hang from a joint, to the left (-1) or right (1). `height`: of the whole plant.
void paintSpray(Raster& canvas, const Stem& stem, int joint, int side, float height, float ownTone, Dice& dice) {
    // Lengths are meant for a plant 330 high and scale with it; the small scatter in pixels does
    // not.
    const Vec2 tip = stem.joint(joint) + Vec2{side * dice.between(10, 42) * height / 330, dice.between(-16, 12)};
    line(canvas, stem.joint(joint), tip, 2.4f, 1.6f, shaded(stem.green, 0.6f));
    // Each step lies 3 higher and 0.62 lighter than the one before, so sunlit leaves end up on top
    // of shaded ones.
    for (int step = 0; step < 4; ++step) {
        for (int i = 0; i < 6; ++i) {
            // A right angle points straight down. For the right side the leaves swing from
            // slightly inwards to almost level outwards; `side` mirrors this for the left.
            const float angle = rightAngle - side * dice.between(-0.5f, 1.35f),
                        length = dice.between(24, 40) * height / 330;
            const float tone = ownTone - 0.15f + step * 0.62f + (joint - 5) * 0.2f + stem.near * 0.5f +
                               dice.between(-0.3f, 0.3f) - side * 0.3f;
            const Vec2 from = tip + Vec2{dice.between(-17, 17), dice.between(-11, 11) - step * 3.f};
            // leaf() is given the middle of the leaf, so half a length is added to make it start
            // at `from`.
            leaf(canvas, from + Vec2{std::cos(angle), std::sin(angle)} * (length * 0.5f), length, length * 0.2f, angle,
                 bambooLeaves.tone(tone), 0.95f);
        }
    }
}

}

void addBamboo(Stage& stage, Vec2 foot, float height, std::uint32_t seed) {
    stage.land.castShadow(foot + Vec2{height * 0.12f, height * 0.03f}, height * 0.26f, height * 0.1f, 0.6f);
    stage.grid.blockOval(foot, 22, 14);
    stage.add(foot.y, foot - Vec2{height * 0.6f, height * 1.15f}, foot + Vec2{height * 0.6f, 30},
              [=](Raster& canvas, Vec2 origin) {
        Dice dice(seed);
        const float ownTone = dice.between(-0.35f, 0.35f);
        // There are at least five stems, so the division by `stems - 1` below can't be by zero.
        // `near` runs from 0 to 1, and the loop thus paints from back to front.
        const int stems = 5 + dice.below(3);
        for (int i = 0; i < stems; ++i) {
            Stem stem{.near = float(i) / (stems - 1)};
            stem.height = height * dice.between(0.72f, 1.05f);
            const float thick = dice.between(8, 11) * height / 330;
            stem.lean = (dice.unit() - 0.5f) * stem.height * 0.34f;
            stem.root = foot + origin + Vec2{dice.between(-30, 30), -14 + 24 * stem.near};
            stem.green = mix(rgb(0x3f7356), rgb(0x8fb65a), stem.near * 0.8f + dice.between(0, 0.2f));
            paintStem(canvas, stem, thick);
            // The lowest joints stay bare. Each stem bears seven joints with two sprays of 24
            // leaves, 336 leaves in all, so this loop is where most of the painting goes.
            for (int joint = 3; joint <= bambooJoints; ++joint) {
                for (int side : {-1, 1}) paintSpray(canvas, stem, joint, side, height, ownTone, dice);
            }
        }
    }, Behind::veiled);
}

namespace {

void paintLotusPad(Raster& canvas, Vec2 at, float radius, Ink green) {
    // Shadow on the water, dark rim, face, gleam, then veins; the rim shows below the face because
    // it is set 1.5 lower.
    dot(canvas, at + Vec2{3, 5}, radius * 1.05f, radius * 0.58f, rgb(0x1b4a5a), 0.5f, 0.3f);
    dot(canvas, at + Vec2{0, 1.5f}, radius, radius * 0.56f, shaded(green, 0.6f));
    dot(canvas, at, radius * 0.96f, radius * 0.52f, green);
    dot(canvas, at + Vec2{-radius * 0.2f, -radius * 0.1f}, radius * 0.55f, radius * 0.26f,
        mix(green, rgb(0xe4ec9c), 0.45f), 0.7f, 0.7f);
    for (int i = 0; i < 6; ++i) {
        const float angle = i * fullTurn / 6 + 0.4f;
        line(canvas, at, at + Vec2{std::cos(angle) * radius * 0.8f, std::sin(angle) * radius * 0.42f}, 1.6f, 0.8f,
             shaded(green, 0.75f), 0.7f);
    }
}

void paintLotusFlower(Raster& canvas, Vec2 at) {
    for (int i = 0; i < 9; ++i) {
        const bool isOuter = i < 5;
        // Five outer petals fan out around straight up, 0.55 apart; the four inner ones are
        // shorter, paler and painted over them.
        const float angle = -rightAngle + (i % 5 - 2) * 0.55f, length = isOuter ? 21.f : 15.f;
        const Ink petal = isOuter ? rgb(0xe58aa4) : i % 2 ? rgb(0xffd3d6) : rgb(0xfff0e6);
        const Vec2 middle{std::cos(angle) * length * 0.42f, std::sin(angle) * length * 0.36f + (isOuter ? 0.f : 3.f)};
        leaf(canvas, at + middle, length, 8.5f, angle, petal);
    }
    dot(canvas, at + Vec2{0, 2}, 3, 2.2f, rgb(0xf6c65a));
}

}

void addLotus(Stage& stage, Vec2 centre, float rx, float ry, std::uint32_t seed) {
    stage.add(centre.y - ry, centre - Vec2{rx + 50, ry + 60}, centre + Vec2{rx + 50, ry + 40},
              [=, &land = stage.land](Raster& canvas, Vec2 origin) {
        Dice dice(seed);
        std::vector<Vec2> pads;
        // One try for each 700 of rx * ry: 200 by 100 gives 28 pads, and a product below 700 gives
        // none.
        for (int i = 0; i < int(rx * ry / 700); ++i) pads.push_back(centre + inOval(dice, rx, ry));
        std::sort(pads.begin(), pads.end(), [](Vec2 a, Vec2 b) { return a.y < b.y; });
        for (Vec2 pad : pads) {
            // Tested in the land's own places, without `origin`. A skipped pad takes no dice, so a
            // change to the water also changes the size and colour of the pads that follow.
            if (land.water.at(pad.x, pad.y) < 34) continue;
            const float radius = dice.between(13, 25);
            paintLotusPad(canvas, pad + origin, radius, mix(rgb(0x3d7f58), rgb(0x8fbf62), dice.unit()));
            if (dice.unit() <= 0.3f) paintLotusFlower(canvas, pad + origin + Vec2{radius * 0.3f, -12});
        }
    });
}

}
