/*
 * Places solids on the stage: it blocks their ground, casts their shadow and hands over a painter
 * with its bounds and depth. Site turns an item's one or two places into a foot and an angle,
 * which addBuilt() uses for everything it places. Places on the stage have their y shrunk by
 * groundScale, while solids are measured on the true ground, so lengths and angles are converted
 * on the way. Terraces skip Site and build one solid for each visible edge of their outline.
 */
#include "content/maps/Built.h"

namespace content::maps {

Site::Site(const Item& item) : foot(item.points[0]), angle(item.number(0, 0) * degree) {
    // A second place overrides the angle read above, so a wall can use number 0 for its thickness.
    // Undoing groundScale gives the true direction: a way of (100, 60) is 45 degrees, not 31.
    if (item.points.size() > 1) {
        const Vec2 way = item.points[1] - item.points[0];
        angle = std::atan2(way.y / groundScale, way.x);
        foot = (item.points[0] + item.points[1]) * 0.5f;
    }
    // Taken last, because at() relies on them matching the final angle.
    cos = std::cos(angle);
    sin = std::sin(angle);
}

float spanOf(const Item& item) {
    // Needs two places. A way of (100, 60) on the stage is about 141 long on the ground.
    const Vec2 way = item.points[1] - item.points[0];
    return Vec2{way.x, way.y / groundScale}.length();
}

void addSolid(Stage& stage, std::shared_ptr<const Solid> solid, Vec2 foot, float depth, Behind behind) {
    Vec2 low, high;
    solid->bounds(low, high);
    // The painter shares ownership of the solid, which therefore lives as long as the stage keeps
    // the painter.
    stage.add(depth, foot + low, foot + high,
              [solid, foot](Raster& canvas, Vec2 origin) { solid->paint(canvas, foot + origin); }, behind);
}

static void addFlames(Stage& stage, Vec2 foot, float depth, std::uint32_t seed) {
    stage.add(depth, foot - Vec2{50, 180}, foot + Vec2{50, 0}, [=](Raster& canvas, Vec2 origin) {
        // The dice start anew from the seed at each painting, so the flames look the same every
        // time.
        Dice dice(seed);
        const Ink flames[] = {rgb(0xc8352a), rgb(0xf0682c), rgb(0xffb040), rgb(0xfff0b0)};  // to the core
        for (int i = 0; i < 4; ++i) {
            for (int k = 0; k < 11; ++k) {
                // Each brighter layer is narrower and shorter: 27 to either side for the first, 10
                // for the last. Flames also shorten away from the middle, from 80 to 26 in the
                // first layer.
                const float x = dice.between(-27, 27) * (1 - i * 0.21f);
                const float length = (80 - std::fabs(x) * 2.f) * (1 - i * 0.18f);
                leaf(canvas, foot + origin + Vec2{x, -72 - length * 0.4f}, length, 15 - i * 2.f,
                     -rightAngle + x * 0.008f + dice.between(-0.2f, 0.2f), flames[i], 0.85f);
            }
        }
    });
}

void addBuilt(Stage& stage, const Item& item, Built built, std::uint32_t seed) {
    const Site site(item);
    const auto [x, y] = built.half;
    const std::vector<Vec2> outline{site.at(-x, -y), site.at(x, -y), site.at(x, y), site.at(-x, y)};
    // Posts block alone. Narrow things get an oval, which ignores their turn; others get the
    // turned rectangle.
    if (!built.posts.empty()) {
        for (Vec2 post : built.posts) stage.grid.blockOval(site.at(post.x, post.y), 24, 16);
    } else if (x < 55) {
        stage.grid.blockOval(site.foot, x, y * groundScale);
    } else {
        stage.grid.block(outline);
    }

    auto solid = std::make_shared<Solid>(std::move(built.solid));
    // Must come before the shadow and the bounds, which are both taken from the turned solid.
    solid->turn(site.angle);
    solid->castShadow(stage.land, site.foot);
    float lowest = site.foot.y;
    for (Vec2 corner : outline) lowest = std::max(lowest, corner.y);
    // Halfway between the foot and the lowest corner. An unturned thing with a foot at 300 and a
    // half width of 150 has its lowest corner at 390 and so a depth of 345.
    const float depth = (site.foot.y + lowest) / 2;
    addSolid(stage, solid, site.foot, depth, built.behind);
    if (built.burns) addFlames(stage, site.foot, depth + 1, seed);
    if (built.glow) stage.glows.push_back({site.foot + built.glow->at, built.glow->radius, built.glow->colour});
}

// Only the sides that face the viewer are painted: masonry that fades into the mist.
void addTerrace(Stage& stage, const Item& item, Dice&) {
    const std::vector<Vec2>& outline = item.points;
    const float depth = item.number(0, 200);
    const Ink stone = mix(stage.land.colours.stoneDark, stage.land.colours.stoneLight, 0.7f);
    for (std::size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        // From left to right, so that way.x is not negative and the wall is built the same way for
        // either direction of the outline.
        if (a.x > b.x) std::swap(a, b);
        const Vec2 middle = (a + b) * 0.5f, way = b - a;
        // Keeps an edge only if the terrace lies just above its middle. Edges that are nearly
        // upright are dropped, which also protects the division by way.x below.
        if (way.x < 4 || !inside(outline, middle - Vec2{0, 5})) continue;
        auto solid = std::make_shared<Solid>();
        const Vec3 from{0, 0, 0}, to{way.x, way.y / groundScale, 0}, front{0, 2, 0}, rim{0, 2, -30}, down{0, 0, -depth};
        solid->quad(from + front, to + front, to + rim, from + rim, Stuff::carved, stone);
        solid->quad(from, to, to + down, from + down, Stuff::stone, stone);
        Vec2 low, high;
        solid->bounds(low, high);
        // The large offset puts masonry behind things at ordinary depths, yet keeps the edges in
        // order among themselves.
        stage.add(middle.y - 9e4f, a + low, a + high, [=](Raster& canvas, Vec2 origin) {
            solid->paint(canvas, a + origin);
            for (int y = 0; y < canvas.height; ++y) {
                for (int x = 0; x < canvas.width; ++x) {
                    // The height of the slanting upper edge in this column. For a depth of 200 the
                    // wall is 160 high on the canvas, and the fade lies between 24 and 152 below
                    // the edge. It scales the whole canvas, alpha included, so nothing else may be
                    // on it.
                    const float edge = a.y + origin.y + way.y * (x - a.x - origin.x) / way.x;
                    canvas.at(x, y) *= 1 - smooth(0.15f, 0.95f, (y - edge) / (depth * heightScale));
                }
            }
        });
    }
}

}
