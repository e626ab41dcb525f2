/*
 * Draws stone and carved-sign icons as layers on a Painter and offers them, paired with their
 * names, through stones(). A drawing function sets its colours, picks a variant with choose, then
 * lays body, shading, lines and highlights over each other, so the order of calls is the stacking
 * order. gem passes an outline to facets or falls back to brilliant, crystal and ore are assembled
 * from shard, and rune and talisman share glyph. The tables here are constant, so whatever changes
 * while drawing is held by the Painter passed in.
 */
#include "content/icons/Shapes.h"

#include <cmath>

namespace content::icons {

namespace {

struct Corner {
    float x, y;
};

// A cut stone seen from above, with a sloping facet on each side. `table`: the flat top's share of the outline.
void facets(Painter& p, std::span<const Corner> rim, float table, float middleY, const Paint& paint) {
    // The rim must run clockwise on screen, with y growing downward, or the facet normals below
    // point inward and the light flips. It needs at least three corners.
    const int n = int(rim.size());
    std::vector<float> outline, top;
    for (const Corner& c : rim) {
        outline.insert(outline.end(), {c.x, c.y});
        // Shrinks the rim towards (0, middleY). In the drop, corner (0, -42) with table 0.54 and
        // middleY 10 lands at y 10 - 52 * 0.54 = -18.08.
        top.insert(top.end(), {c.x * table, middleY + (c.y - middleY) * table});
    }
    const std::string polygon = "P " + std::to_string(n);
    p.part({polygon.c_str(), outline}, paint, cut(4));
    for (int i = 0; i < n; ++i) {
        const int j = (i + 1) % n;
        // The outward normal of edge i to j. Neighbouring corners must differ, the last and first
        // included, because the next line divides by this length.
        const float nx = rim[j].y - rim[i].y, ny = rim[i].x - rim[j].x, length = std::hypot(nx, ny);
        // Light falls from the upper left. The round stone's top edge has normal (0, -30), so lit
        // is 0.75 and its tone 0.46 + 0.27 - 0.05 = 0.68; the bottom edge gets 0.14.
        const float lit = (-nx * 0.6f - ny * 0.75f) / length;
        const float quad[] = {rim[i].x,   rim[i].y,       rim[j].x,   rim[j].y,
                              top[2 * j], top[2 * j + 1], top[2 * i], top[2 * i + 1]};
        // Every second facet is lighter, as if light came through the stone.
        p.shade({"P 4", quad}, paint, 0.46f + lit * 0.36f + (i % 2 ? 0.07f : -0.05f), 0.88f);
        p.line({"M % % L % %", rim[i].x, rim[i].y, top[2 * i], top[2 * i + 1]}, 0.9f, paint, 0.95f, 0.55f);
    }
    // The flat top goes on after the facets and covers the inner ends of their ribs.
    p.inlay({polygon.c_str(), top}, paint, cut(16, 0.5f));
    for (int i = 0; i < n; ++i)
        p.line({"M % % L % %", top[2 * i], top[2 * i + 1], top[2 * ((i + 1) % n)], top[2 * ((i + 1) % n) + 1]}, 1.1f,
               paint, 1, 0.6f);
    // A highlight over the triangle of the first, second and last table corners.
    p.shade({"M % % L % % % % Z", top[0], top[1], top[2], top[3], top[2 * n - 2], top[2 * n - 1]}, paint, 1, 0.4f);
}

// A diamond seen from the side.
void brilliant(Painter& p, const Paint& stone) {
    // Ends in W and lists only the right half, x 0 to 42, whereas the facets below span -42 to 42.
    // The eight triangles tile this outline exactly, so moving a corner means changing both.
    p.part({"M 0 -30 L 24 -30 L 42 -8 L 0 38 W"}, stone, cut(6));
    const struct {
        const char* path;
        float tone;
    } sides[] = {{"M -24 -30 L -42 -8 L -20 -8 Z", 0.62f}, {"M -24 -30 L -20 -8 L 0 -30 Z", 0.9f},
                 {"M 0 -30 L -20 -8 L 20 -8 Z", 0.7f},     {"M 0 -30 L 20 -8 L 24 -30 Z", 0.52f},
                 {"M 24 -30 L 20 -8 L 42 -8 Z", 0.36f},    {"M -42 -8 L -20 -8 L 0 38 Z", 0.5f},
                 {"M -20 -8 L 20 -8 L 0 38 Z", 0.74f},     {"M 20 -8 L 42 -8 L 0 38 Z", 0.24f}};
    for (auto s : sides) {
        p.shade({s.path}, stone, s.tone, 0.9f);
        p.line({s.path}, 0.9f, stone, 1, 0.5f);
    }
}

// The rims list their corners clockwise from the top, as facets requires.
constexpr Corner roundRim[] = {{-15, -37}, {15, -37}, {37, -15}, {37, 15}, {15, 37}, {-15, 37}, {-37, 15}, {-37, -15}};
constexpr Corner dropRim[] = {{0, -42}, {16, -16}, {27, 8},  {22, 28},  {8, 38},
                              {-8, 38}, {-22, 28}, {-27, 8}, {-16, -16}};
constexpr Corner squareRim[] = {{-20, -38}, {20, -38}, {31, -27}, {31, 27}, {20, 38}, {-20, 38}, {-31, 27}, {-31, -27}};
constexpr Corner hexagonRim[] = {{0, -41}, {34, -21}, {34, 21}, {0, 41}, {-34, 21}, {-34, -21}};

void gem(Painter& p) {
    static constexpr struct {
        std::string_view name;
        std::span<const Corner> rim;
        float table, middleY;
    } kinds[] = {{"round", roundRim, 0.56f, 0},
                 {"drop", dropRim, 0.54f, 10},
                 {"square", squareRim, 0.6f, 0},
                 {"hexagon", hexagonRim, 0.55f, 0},
                 {"diamond", {}, 0, 0}};
    p.colors("azure", "gold");
    const Paint stone = p.a.as(Finish::Gem);
    const auto& kind = p.choose(kinds);
    // The empty rim marks the side view, which has fixed facets, so its table and middleY go
    // unused.
    if (kind.rim.empty()) brilliant(p, stone);
    else facets(p, kind.rim, kind.table, kind.middleY, stone);
    p.spark(-14, -18, 9);
}

void shard(Painter& p, float x, float y, float angle, float width, float length, const Paint& paint) {
    // The shard stands on its local origin and points up, so x and y place its foot and angle
    // leans it about that foot.
    p.at({.x = x, .y = y, .turn = angle}, [&] {
        p.part({"M 0 % L % % L % 0 L 0 % W", -length, width, -length * 0.78f, width * 0.8f, width * 0.4f}, paint,
               cut(width));
        p.shade({"M % % L 0 % L % % L % % Z", -width, -length * 0.78f, -length, -width * 0.15f, -length * 0.7f,
                 -width * 0.2f, 0},
                paint, 0.88f, 0.4f);
        // Three edges leave one point on the front, (-0.15 width, -0.7 length): down to the foot,
        // up to the tip and across to the right shoulder.
        p.line({"M % % L % 0 M % % L 0 % M % % L % %", -width * 0.15f, -length * 0.7f, -width * 0.2f, -width * 0.15f,
                -length * 0.7f, -length, -width * 0.15f, -length * 0.7f, width, -length * 0.78f},
               1, paint, 1, 0.7f);
    });
}

void crystal(Painter& p) {
    p.colors("crystal", "iron");
    const Paint stone = p.a.as(Finish::Gem);
    const std::string_view kind = p.choose({"cluster", "shard"});
    p.halo = 0.6f;
    if (kind == "shard") {
        shard(p, -14, 34, 24, 15, 78, stone);
        shard(p, 16, 36, 40, 6, 26, stone);
        p.spark(8, -20, 9);
        return;
    }
    // Painted back to front: two leaning shards, the tall middle one, then two short ones in
    // front.
    shard(p, -8, 26, -36, 8, 46, stone);
    shard(p, 10, 26, 38, 8, 44, stone);
    shard(p, 0, 28, 3, 12, 70, stone);
    shard(p, -12, 32, -16, 7, 38, stone);
    shard(p, 14, 33, 18, 7, 34, stone);
    // The rock comes last to hide the feet of the shards, which sit at y 26 to 33.
    p.part({"M -34 36 L -24 24 L -10 28 L 2 22 L 16 28 L 28 25 L 36 36 L 22 42 L -22 42 Z"}, p.b, cut(8));
}

void ore(Painter& p) {
    p.colors("gold", "iron");
    const std::string_view kind = p.choose({"veined", "studded"});
    p.part({"M -42 20 L -36 -8 L -22 -14 L -14 -33 L 8 -36 L 22 -22 L 34 -18 L 43 12 L 34 30 L 8 35 L -22 33 Z"}, p.b,
           cut(11));
    p.shade({"M -14 -33 L 8 -36 L 2 -18 L -18 -12 Z"}, p.b, 0.85f, 0.4f);
    p.line({"M -36 -8 L -18 -12 L 2 -18 L 22 -22 M -18 -12 L -12 12 L -22 33 M 2 -18 L 14 6 L 34 30"}, 1.1f, p.b, 0.05f,
           0.6f);
    if (kind == "veined") {
        p.inlay({"M -36 4 L -22 -2 L -8 6 L 2 -6 L 16 -4 L 24 -18 L 32 -14 L 22 4 L 6 6 L -6 18 L -22 10 L -36 14 Z"},
                p.a, cut(4));
        p.inlay({"M -6 36 L 4 22 L 16 20 L 14 28 L 6 36 Z"}, p.a, cut(4));
    } else {
        // Both variants share the rock and its cracks; here shards stand in place of the flat
        // veins.
        shard(p, -14, 8, -28, 8, 26, p.a.as(Finish::Gem));
        shard(p, 14, 2, 24, 9, 30, p.a.as(Finish::Gem));
        shard(p, 2, 26, 6, 7, 22, p.a.as(Finish::Gem));
    }
    p.spark(-12, -4, 7);
}

enum class Stroke { glowing, carved };

// One of four invented signs, chosen by the icon's seed.
void glyph(Painter& p, float size, float width, const Paint& ink, Stroke stroke) {
    constexpr const char* strokes[] = {
        "M -8 -14 L 8 -14 M 0 -20 L 0 18 M -10 -4 L 10 -4 M -8 8 S -4 16 -10 20 M 8 8 S 4 16 10 20",
        "M -10 -16 L 10 -16 L 10 -4 L -10 -4 M 0 -22 L 0 4 M -10 6 S 0 2 10 6 10 14 0 18 -10 14 -6 10",
        "M 0 -20 L -10 -8 M 0 -20 L 10 -8 M -8 -2 L 8 -2 M 0 -8 L 0 12 M -10 8 S -8 20 0 18 10 18 10 8",
        "M -10 -18 S 0 -12 10 -18 M -10 -8 S 0 -2 10 -8 M 0 -14 L 0 6 M -10 4 L 10 4 M -8 18 L 0 6 L 8 18"};
    p.at({.scale = size}, [&] {
        // The cast drops the fraction, so 0 to 3.99 gives index 0 to 3. Another sign needs a
        // higher upper limit as well as a new string.
        const char* text = strokes[int(p.vary(0, 3.99f))];
        if (stroke == Stroke::glowing) p.light({text}, ink, 2.5f, 5, width);
        else p.line({text}, width, ink, 0.4f);
    });
}

void rune(Painter& p) {
    p.colors("azure", "iron");
    if (p.choose({"slab", "pebble"}) == "slab")
        p.part({"M -24 -34 L -8 -42 L 18 -38 L 29 -22 L 27 28 L 14 41 L -16 40 L -28 26 Z"}, p.b, cut(8));
    else p.part({"M -4 -38 S 22 -36 35 -12 32 22 10 36 -24 32 -36 8 -28 -28 -4 -38 Z"}, p.b, dome(18));
    p.line({"M -18 -26 L -12 -32 M 20 20 L 14 30 L 18 34 M -22 18 L -16 24"}, 1.3f, p.b, 0.05f, 0.6f);
    glyph(p, 1.15f, 4, p.a, Stroke::glowing);
}

void talisman(Painter& p) {
    p.colors("paper", "vermilion", "gold");
    // Turning before anything is drawn tilts paper, sign and border together.
    p.turn(p.vary(6, 14));
    p.part({"M -19 -42 L 19 -42 S 22 -10 19 10 L 20 42 L -18 42 S -22 20 -19 0 Z"}, p.a, dome(6, 0.6f));
    p.line({"M -15 -37 L 15 -37 L 16 37 L -14 37 Z"}, 1.2f, p.b, 0.4f, 0.8f);
    // glyph takes no position, so the caller shifts it by wrapping it in at.
    p.at({.y = -6}, [&] { glyph(p, 1.05f, 3.4f, p.b, Stroke::carved); });
    p.line({"M -6 22 S 0 18 6 22 0 30 -6 28 M 0 28 L 0 35"}, 2.4f, p.b, 0.4f);
    p.inlay({"B -6 -36 6 -30 1"}, p.b, dome(2));
}

constexpr Shape stonesShapes[] = {
    {"gem", gem}, {"crystal", crystal}, {"ore", ore}, {"rune", rune}, {"talisman", talisman}};
}

std::span<const Shape> stones() { return stonesShapes; }

}
