#pragma once
// Things that stand on the ground, sorted by depth and painted from far to near.

#include "content/maps/WalkGrid.h"
#include <functional>

namespace content::maps {

// What a thing does to the ground that it is painted over.
enum class Behind : std::uint8_t {
    closed,  // not walkable: a figure there would seem to stand on the thing
    veiled,  // walkable: a figure behind the thing is seen through it
    open     // figures walk on it
};

struct Stage {
    Land& land;
    WalkGrid& grid;
    struct Piece {
        float foot;  // its depth, usually the y where it stands; the greater, the nearer
        std::function<void(Canvas& layer, Vec2 origin)> paint;  // origin: where map point (0,0) lies on the layer
        Vec2 low, high;                                         // the part of the map it may touch
        Behind behind;
    };
    std::vector<Piece> pieces;
    struct Glow {
        Vec2 at;
        float radius;
        Colour colour;
    };
    std::vector<Glow> glows;

    void add(float foot, Vec2 low, Vec2 high, std::function<void(Canvas&, Vec2)> paint,
             Behind behind = Behind::closed) {
        pieces.push_back({foot, std::move(paint), low, high, behind});
    }
    void paint(Canvas& picture);
};

// Plants.cpp
void addTree(Stage&, const std::string& kind, Vec2 foot, float height, std::uint32_t seed);
void addBamboo(Stage&, Vec2 foot, float height, std::uint32_t seed);
void addBush(Stage&, Vec2 foot, float size, std::uint32_t seed);
void addLotus(Stage&, Vec2 centre, float rx, float ry, std::uint32_t seed);
// Rocks.cpp
void addRock(Stage&, Vec2 foot, float size, std::uint32_t seed, float tall = 1);
void addCliff(Stage&, const std::vector<Vec2>& edge, float height, std::uint32_t seed, bool intoMist);
void addShore(Stage&, const std::vector<Vec2>& outline, std::uint32_t seed);  // stones around a pond
void addSpire(Stage&, Vec2 foot, float height, std::uint32_t seed);           // a needle of rock out of the mist
void addWaterfall(Stage&, Vec2 brink, float width, float height, std::uint32_t seed);
void addChasmWalls(Stage&, const std::vector<Vec2>& outline, float height, std::uint32_t seed);
// Built.cpp
void addTerrace(Stage&, const std::vector<Vec2>& outline, float depth);
bool addBuilding(Stage&, const Item&, std::uint32_t seed);  // false: neither a building nor a prop

}
