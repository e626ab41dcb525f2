#pragma once
// Outlines with many points, from the few that an artist sets.

#include "content/drawings/Drawing.h"

namespace content::drawings {

struct Knot {
    Vec2 at;
    float width = 0;  // of a band
    bool corner = false;
};

Outline around(const std::vector<Knot>& knots);  // a closed curve through them
Outline along(const std::vector<Knot>& knots);   // a band whose middle runs through them
Outline puffy(const std::vector<Knot>& knots);   // clouds: a bulge between neighbours; the knots go clockwise
Outline oval(Vec2 centre, Vec2 radii);

}
