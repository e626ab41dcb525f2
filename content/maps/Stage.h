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
        std::function<void(Raster& layer, Vec2 origin)> paint;  // origin: where map point (0,0) lies on the layer
        Vec2 low, high;                                         // the part of the map it may touch
        Behind behind;
    };
    std::vector<Piece> pieces;
    struct Glow {
        Vec2 at;
        float radius;
        Ink colour;
    };
    std::vector<Glow> glows;

    void add(float foot, Vec2 low, Vec2 high, std::function<void(Raster&, Vec2)> paint,
             Behind behind = Behind::closed) {
        pieces.push_back({foot, std::move(paint), low, high, behind});
    }
    void paint(Raster& picture);

private:
    void layOver(Raster& picture, const Raster& layer, int left, int top, const Piece&);
};

}
