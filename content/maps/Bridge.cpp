#include "content/maps/Built.h"

namespace content::maps {

namespace {

struct BridgeKind {
    std::string_view name;
    Stuff floor, side;
    Ink colour, rail;
};
const BridgeKind bridgeKinds[] = {
    {"wood", Stuff::planks, Stuff::timber, rgb(0xb98658), vermilion},
    {"stone", Stuff::stone, Stuff::stone, shaded(greyStone, 1.05f), greyStone},
};

// The height of the floor; `t`: from one end (0) to the other (1)
float bridgeHeight(float length, float t) {
    return std::min(60.f, length * 0.12f) * (1 - (2 * t - 1) * (2 * t - 1)) + 4;
}

void buildBridge(Solid& solid, const BridgeKind& kind, float length, float width) {
    const float half = length / 2, y = width / 2;
    // A strip along the whole bridge, from (yFrom, zFrom) to (yTo, zTo); z counts from the floor.
    const auto strip = [&](float yFrom, float yTo, float zFrom, float zTo, Stuff stuff, Ink colour) {
        solid.sheet(24, 1, [&](float u, float v) {
            return Solid::Corner{
                {-half + u * length, yFrom + (yTo - yFrom) * v, bridgeHeight(length, u) + zFrom + (zTo - zFrom) * v},
                u * length,
                v * (std::fabs(yTo - yFrom) + std::fabs(zTo - zFrom))};
        }, stuff, colour);
    };
    strip(-y, y, 0, 0, kind.floor, kind.colour);
    solid.sheet(24, 1, [&](float u, float v) {  // the side ends at the ground
        const float top = bridgeHeight(length, u), depth = std::min(26.f, top) * v;
        return Solid::Corner{{-half + u * length, y, top - depth}, u * length, depth};
    }, kind.side, shaded(kind.colour, 0.75f));
    for (float side : {-1.f, 1.f}) {
        const float rail = side * (y - 4);
        strip(rail + 5, rail + 5, 46, 36, Stuff::timber, kind.rail);
        strip(rail - 5, rail + 5, 46, 46, Stuff::timber, shaded(kind.rail, 1.15f));
        strip(rail + 3, rail + 3, 26, 20, Stuff::timber, kind.rail);
        const int posts = std::max(1, int(length / 70));
        for (int i = 0; i <= posts; ++i) {
            const float t = float(i) / posts, x = -half + t * length, z = bridgeHeight(length, t);
            solid.box({x - 6, rail - 6, z - 4}, {x + 6, rail + 6, z + 58}, Stuff::timber, kind.rail);
            solid.box({x - 7, rail - 7, z + 58}, {x + 7, rail + 7, z + 66}, Stuff::gold, cream);
        }
    }
}

}

void addBridge(Stage& stage, const Item& item, Dice& dice) {
    dice.next();  // not needed here, but without it all later things of the map would look different
    const Site site(item);
    const float length = spanOf(item), width = item.number(0, 130);
    auto solid = std::make_shared<Solid>();
    buildBridge(*solid, item.word(bridgeKinds, "wood"), length, width);
    // A bridge has only a front side, which must face the viewer after the turn.
    solid->turn(site.cos < 0 ? site.angle + fullTurn / 2 : site.angle);

    // Figures walk where the arched floor is seen, not where it would lie flat.
    std::vector<Vec2> floor;
    for (int side : {-1, 1}) {
        for (int i = 0; i <= 12; ++i) {
            const float t = (side < 0 ? i : 12 - i) / 12.f;
            const float x = (t * 2 - 1) * (length / 2 + 20), y = side * (width / 2 - 12);
            floor.push_back(site.foot + toScreen({x * site.cos - y * site.sin, x * site.sin + y * site.cos,
                                                  bridgeHeight(length, t)}));
        }
    }
    stage.grid.bridge(floor);
    // It lies under everything that stands on it.
    addSolid(stage, solid, site.foot, std::min(item.points[0].y, item.points[1].y), Behind::open);
}

}
