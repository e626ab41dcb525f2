#pragma once
// The shapes that light can have.

#include "content/effects/Light.h"

namespace content::effects {

// A layer at one moment. x to the right, y forward (or up); angles in degrees, 0 is forward, 90 right.
class Pattern {
public:
    // `t`: how much of the layer's time is over, `share`: of the effect's
    Pattern(const Layer&, float t, float share);
    float operator()(float x, float y) const;  // the light at a point, from 0

    float glow(float x, float y) const;
    float ring(float x, float y) const;
    float star(float x, float y) const;
    float cut(float x, float y) const;
    float rays(float x, float y) const;
    float beam(float x, float y) const;
    float motes(float x, float y) const;
    float fire(float x, float y) const;
    float bolt(float x, float y) const;
    float shards(float x, float y) const;
    float petals(float x, float y) const;
    float frame(float x, float y) const;
    float flames(float x, float y) const;
    void placeRays();
    void placeMotes();
    void placePetals();

private:
    struct Piece {  // one of many, at this moment: calculated once, not for each pixel
        float x = 0, y = 0, size = 0, wide = 0, sin = 0, cos = 1, power = 1;
    };

    const Shape& shape_;
    float share_;
    float radius_, width_, spin_, tall_, marks_, hole_, head_, trail_;
    int points_, skip_;
    std::vector<Piece> pieces_;
};

struct Shape {
    std::string_view name;
    float (Pattern::*light)(float x, float y) const;
    int points = 8;  // unless the text says otherwise, as `tall`
    float tall = 40;
    void (Pattern::*place)() = nullptr;  // fills `pieces_`
};
extern const Shape shapes[13];

}
