#pragma once
// Light on a flat plane somewhere in the world: what effects are made of.

#include "content/figures/Painter.h"
#include "platform/base/Geometry.h"

namespace content::effects {

struct Shape;

struct Layer {
    struct Value {  // changes evenly while the layer is seen
        float start = 0, end = 0;
        bool isGiven = false;
        float at(float t, float otherwise = 0) const { return isGiven ? start + (end - start) * t : otherwise; }
    };

    const Shape* shape = nullptr;
    Value radius, width, power, tall, points, skip, spin, marks, angle, trail, hole;  // of the shape
    Value from, until;                                                                // when it is seen, 0..1
    Value upright, flying, lean, roll, aside, ahead, height;                          // where the plane is
};

struct Screen {  // the picture onto which light is painted
    int width, height;
    Vec2 foot;         // where the world's origin lies, from the upper left
    float shrink = 1;  // scales the picture down about its middle
    std::vector<float> light{};
};

// `share`: how much of the effect is over. `turning`: it is turned towards the Direction.
void shine(const Layer&, float share, figures::Direction, bool turning, Screen&);

}
