#pragma once
// Paints a mesh as a sprite: soft steps of light, thin inner lines, a plum outline.

#include "content/figures/Mesh.h"
#include "content/shared/Image.h"

#include <cstdint>

namespace content::figures {

enum Direction { up, upRight, right, downRight, down, directions };

class Painter {
public:
    explicit Painter(const Figure&);
    Image paint(const Mesh&, Direction, bool onlyFront = false);

private:
    struct Pixel {
        float depth;
        Vec3 normal, colour;
        std::uint8_t paint, kind;
    };
    enum Kind : std::uint8_t { empty, solid, marked, masked, sunk };  // sunk: hidden by water

    const Figure& figure_;
    int width_, height_;
    int left_ = 0, top_ = 0, end_ = 0, bottom_ = 0;  // the painted area; `end` is its right edge
    std::vector<Pixel> pixels_;
    std::vector<std::uint8_t> wide_;  // the figure widened along each row, for the outline
    std::vector<Corner> seen_;

    void look(const Mesh&, Direction);
    void triangle(const Corner&, const Corner&, const Corner&, int paint, Kind, float lift);
    Vec3 light(const Pixel*) const;
    float line(const Pixel*) const;
    Image shrink();
    Image shade();
};

}
