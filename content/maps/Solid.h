#pragma once
// A small renderer: faces in space, lit by the sun, with inked edges.

#include "content/maps/Stage.h"

namespace content::maps {

enum class Stuff : std::uint8_t {
    none,
    tiles,
    plaster,
    timber,
    lattice,
    stone,
    planks,
    cloth,
    gold,
    glow,
    marble,
    carved,
    fret,
    lacquer
};

struct Solid {
    struct Corner {
        Vec3 at;
        float u = 0, v = 0;  // place on the material, in pixels
    };
    struct Face {
        Corner a, b, c;
        Vec3 normal;
        Stuff stuff;
        std::uint16_t part;
        Ink colour;
    };
    std::vector<Face> faces;
    std::uint16_t part = 1;  // edges between different parts are inked

    void triangle(Corner a, Corner b, Corner c, Stuff, Ink);
    void quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Stuff, Ink);  // a-b is the top edge, as seen from outside
    void box(Vec3 low, Vec3 high, Stuff, Ink, Stuff top = Stuff::none);
    void column(Vec3 foot, float radius, float height, Stuff, Ink, float topRadius = -1);
    // A curved sheet: `shape` maps u, v in 0..1 to a corner.
    void sheet(int nu, int nv, const std::function<Corner(float, float)>& shape, Stuff, Ink);

    void turn(float angle);                   // about the upright axis
    void paint(Raster&, Vec2 foot) const;     // `foot`: the solid's origin on the canvas
    void castShadow(Land&, Vec2 foot) const;  // adds the shadow on the ground
    void bounds(Vec2& low, Vec2& high) const;
};

Ink materialColour(Stuff, Ink, float u, float v);

}
