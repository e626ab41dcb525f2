#pragma once
// Buildings and props: what a map's text names, built as solids.

#include "content/maps/Solid.h"

#include <memory>
#include <optional>

namespace content::maps {

struct Built {
    Solid solid{};
    Vec2 half{};  // half its length and width on the ground
    Behind behind = Behind::closed;
    std::vector<Vec2> posts{};          // if there are any, only these block the way
    std::optional<Stage::Glow> glow{};  // its place is relative to the foot
    bool burns = false;                 // flames rise from it
};

// Buildings.cpp
Built house(const Item&);
Built hall(const Item&);
Built pavilion(const Item&);
Built gate(const Item&);
Built wall(const Item&);
// Props.cpp
Built stall(const Item&);
Built banner(const Item&);
Built throne(const Item&);
Built well(const Item&);
Built lantern(const Item&);
Built column(const Item&);
Built brazier(const Item&);
Built crystal(const Item&);
Built jars(const Item&);
Built crates(const Item&);
Built fence(const Item&);

void addBuilt(Stage&, const Item&, Built, std::uint32_t seed);
void addBridge(Stage&, const Item&, Dice&);
void addTerrace(Stage&, const Item&, Dice&);

// ---- for the files above

const Ink vermilion = rgb(0xb8402f), darkWood = rgb(0x6e4234), cream = rgb(0xf1e2c3), greyStone = rgb(0xc6bda9);
const Tint lights[] = {{"flame", rgb(0xff9a50)}, {"jade", rgb(0x35d0a8)}, {"plum", rgb(0xa050e0)}};

void hangLantern(Solid&, Vec3 top, float size);

// Where a thing stands, and how it is turned. One with two places stands between them.
struct Site {
    explicit Site(const Item&);
    Vec2 at(float x, float y) const {  // a place beside the foot, seen from the thing itself
        return foot + Vec2{x * cos - y * sin, (x * sin + y * cos) * groundScale};
    }
    Vec2 foot;
    float angle, cos, sin;
};
float spanOf(const Item&);  // from its first place to its second, on the ground
void addSolid(Stage&, std::shared_ptr<const Solid>, Vec2 foot, float depth, Behind);

}
