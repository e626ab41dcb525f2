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
    struct Facet {                                                    // a triangle of the mesh, as it is seen
        const Corner &a, &b, &c;
        std::uint8_t paint;
        Kind kind;
        float lift = 0;
        bool isFlat = false;  // with one normal for the whole face
        Vec3 flatNormal{}, lining{};
        float facing() const { return a.normal.z + b.normal.z + c.normal.z; }  // less than 0: turned away
        bool isBackFace() const { return std::max({a.normal.z, b.normal.z, c.normal.z}) < -0.1f; }
    };
    struct Box {
        int left, top, right, bottom;  // right and bottom: the first pixels outside
    };

    void clear();
    void look(const Mesh&, Direction);
    Kind kindOf(const Mesh::Piece&) const;
    Facet facetOf(const Mesh::Piece&, const Mesh::Face&) const;
    static void cover(Pixel&, const Facet&, float ofA, float ofB, float ofC);
    Box boxOf(Vec3 a, Vec3 b, Vec3 c) const;
    void fill(const Facet&);
    Vec3 light(const Pixel*) const;
    float line(const Pixel*) const;
    bool isFigure(const Pixel& pixel) const { return pixel.kind == solid || pixel.kind == marked; }
    void widen(const Box& area);
    bool isOutlined(int x, int y) const;
    std::uint32_t shrunkPixel(int x, int y) const;
    Image shrink();
    Image shade() const;

    const Figure& figure_;
    const int width_, height_;
    Box painted_;
    std::vector<Pixel> pixels_;
    std::vector<std::uint8_t> wide_;  // the figure widened along each row, for the outline
    std::vector<Corner> seen_;
};

}
