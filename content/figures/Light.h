#pragma once
// Patterns of light on a flat plane somewhere in the world: what effects are made of.

#include "content/figures/Painter.h"
#include "platform/base/Geometry.h"

#include <array>

namespace content::figures {

enum class Shape { glow, ring, star, cut, rays, beam, motes, fire, bolt, shards, petals, frame, flames };

// What a layer's text may set; a value may change over the layer's life.
enum class Trait {
    radius,
    width,
    power,
    tall,
    points,
    skip,
    spin,
    marks,
    angle,
    trail,
    hole,
    from,
    until,
    upright,
    flying,
    lean,
    roll,
    aside,
    ahead,
    height,
    count
};
inline constexpr const char* traitNames[] = {"radius", "width", "power", "tall",  "points", "skip",  "spin",
                                             "marks",  "angle", "trail", "hole",  "from",   "until", "upright",
                                             "flying", "lean",  "roll",  "aside", "ahead",  "height"};

struct Layer {
    struct Value {
        float start = 0, end = 0;
        bool given = false;
    };
    Shape shape = Shape::glow;
    std::array<Value, std::size_t(Trait::count)> values;

    Value& operator[](Trait trait) { return values[std::size_t(trait)]; }
    float at(Trait trait, float t, float otherwise = 0) const {
        const Value& value = values[std::size_t(trait)];
        return value.given ? mix(value.start, value.end, t) : otherwise;
    }
};

bool findShape(const std::string& name, Shape& shape);

struct Screen {  // the picture onto which light is painted
    int width, height;
    Vec2 foot;         // where the world's origin lies, from the upper left
    float shrink = 1;  // scales the picture down about its middle
    std::vector<float> light{};
};

// `share`: how much of the effect is over. `turning`: it is turned towards the Direction.
void shine(const Layer&, float share, Direction, bool turning, Screen&);

}
