#include "content/maps/Built.h"
#include <memory>

namespace content::maps {

bool addBuilding(Stage& stage, const Item& item, std::uint32_t seed) {
    if ((item.kind == "bridge" || item.kind == "wall" || item.kind == "fence") && item.points.size() < 2)
        item.line.fail("expected two places");
    auto s = std::make_shared<Solid>();
    Vec2 half;
    if (!buildBuilding(item, *s, half) && !buildProp(item, *s, half)) return false;
    const Vec2 at = item.points[0];
    Vec2 foot = at;
    float angle = item.number(0, 0) * 0.0174533f;
    const bool isBridge = item.kind == "bridge";
    if (isBridge || item.kind == "wall" || item.kind == "fence") {  // from one point to the other
        const Vec2 d = item.points[1] - at;
        angle = std::atan2(d.y / groundScale, d.x), foot = (at + item.points[1]) * 0.5f;
    }
    s->turn(angle);

    const float cs = std::cos(angle), sn = std::sin(angle);
    std::vector<Vec2> outline;
    for (auto [x, y] : {std::pair{-half.x, -half.y}, {half.x, -half.y}, {half.x, half.y}, {-half.x, half.y}})
        outline.push_back(foot + Vec2{x * cs - y * sn, (x * sn + y * cs) * groundScale});
    float lowest = foot.y;
    for (Vec2 p : outline) lowest = std::max(lowest, p.y);
    if (isBridge) {
        // Figures walk where the arched floor is seen, not where it would lie flat.
        std::vector<Vec2> floor;
        for (int side = -1; side <= 1; side += 2)
            for (int k = 0; k <= 12; ++k) {
                const float t = (side < 0 ? k : 12 - k) / 12.f, x = (t * 2 - 1) * (half.x + 20),
                            y = side * (half.y - 12);
                floor.push_back(foot + toScreen({x * cs - y * sn, x * sn + y * cs, bridgeHeight(half.x * 2, t)}));
            }
        stage.grid.bridge(floor);
    } else if (item.kind == "gate")
        for (float e : {-1.f, 1.f})
            stage.grid.blockOval(foot + Vec2{e * half.x * cs, e * half.x * sn * groundScale}, 24, 16);
    else if (half.x < 55) stage.grid.blockOval(foot, half.x, half.y * groundScale);
    else stage.grid.block(outline);
    if (!isBridge) s->castShadow(stage.land, foot);

    Vec2 low, high;
    s->bounds(low, high);
    // A bridge lies under everything that stands on it.
    const float depth = isBridge ? std::min(at.y, item.points[1].y) : (foot.y + lowest) / 2;
    const Behind tall = item.kind == "gate" || item.kind == "column" ? Behind::veiled : Behind::closed;
    stage.add(depth, foot + low, foot + high, [s, foot](Canvas& c, Vec2 origin) { s->paint(c, foot + origin); },
              isBridge ? Behind::open : tall);

    if (item.kind == "lantern") stage.glows.push_back({at + Vec2{36, -100}, 150, rgb(0xff9a50)});
    if (item.kind == "crystal")
        stage.glows.push_back({at - Vec2{0, 30}, item.number(1, 80) * 4.5f,
                               item.name(0, "jade") == "plum" ? rgb(0xa050e0) : rgb(0x35d0a8)});
    if (item.kind != "brazier") return true;
    stage.glows.push_back({at - Vec2{0, 40}, item.number(1, 520), rgb(0xffa85a)});
    stage.add(depth + 1, at - Vec2{50, 180}, at + Vec2{50, 0}, [=](Canvas& c, Vec2 origin) {
        Dice dice(seed);
        const Colour flame[] = {rgb(0xc8352a), rgb(0xf0682c), rgb(0xffb040), rgb(0xfff0b0)};
        for (int k = 0; k < 4; ++k)
            for (int i = 0; i < 11; ++i) {
                const float x = dice.between(-27, 27) * (1 - k * 0.21f),
                            l = (80 - std::fabs(x) * 2.f) * (1 - k * 0.18f);
                leaf(c, at + origin + Vec2{x, -72 - l * 0.4f}, l, 15 - k * 2.f,
                     -1.57f + x * 0.008f + dice.between(-0.2f, 0.2f), flame[k], 0.85f);
            }
    });
    return true;
}

void addTerrace(Stage& stage, const std::vector<Vec2>& outline, float depth) {
    // Only the sides that face the viewer are painted: masonry that fades into the mist.
    for (std::size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        if (a.x > b.x) std::swap(a, b);
        const Vec2 middle = (a + b) * 0.5f;
        if (b.x - a.x < 4 || !inside(outline, middle - Vec2{0, 5})) continue;
        auto s = std::make_shared<Solid>();
        const Vec3 p{0, 0, 0}, q{b.x - a.x, (b.y - a.y) / groundScale, 0};
        const Colour stone = mix(stage.land.colours.stoneDark, stage.land.colours.stoneLight, 0.7f);
        s->quad(p + Vec3{0, 2, 0}, q + Vec3{0, 2, 0}, q + Vec3{0, 2, -30}, p + Vec3{0, 2, -30}, Stuff::carved, stone);
        s->quad(p, q, q + Vec3{0, 0, -depth}, p + Vec3{0, 0, -depth}, Stuff::stone, stone);
        Vec2 low, high;
        s->bounds(low, high);
        stage.add(middle.y - 9e4f, a + low, a + high, [=](Canvas& c, Vec2 origin) {
            s->paint(c, a + origin);
            for (int y = 0; y < c.height; ++y)
                for (int x = 0; x < c.width; ++x) {
                    const float rim = a.y + origin.y + (b.y - a.y) * (x - a.x - origin.x) / (b.x - a.x);
                    c.at(x, y) *= 1 - smooth(0.15f, 0.95f, (y - rim) / (depth * heightScale));
                }
        });
    }
}

}
