#pragma once
// Turns a posed figure into triangles.

#include "content/figures/Cloth.h"

#include <cstdint>
#include <span>

namespace content::figures {

struct Corner {
    Vec3 at, normal, colour;
};

struct Mesh {
    struct Face {
        int a, b, c;
    };
    struct Piece {  // one part of the figure
        int paint;
        int firstFace;
        bool mark, front, open;  // front: see Part; open: also visible from inside
        float lift;              // see Part
    };
    struct Mark {  // eyes, mouth, signs
        const Part* part;
        Place bone;
        int firstCorner;
    };
    std::vector<Corner> corners;
    std::vector<Face> faces;
    std::vector<Piece> pieces;
    std::vector<Mark> marks;
};

constexpr int markCorners = 13;
// Lays a mark, such as an eye, on its ball-shaped part, shifted by `aside` degrees to the figure's right.
void layMark(const Figure&, const Mesh::Mark&, float aside, std::span<Corner, markCorners> corners);

void buildMesh(const Figure&, const Action&, const Pose&, const std::vector<Cloth>&, Mesh& mesh);

}
