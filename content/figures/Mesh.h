#pragma once
// Turns a posed figure into triangles.

#include "content/figures/Cloth.h"
#include <cstdint>

namespace content::figures {

struct Corner {
    Vec at, normal, colour;
};

struct Mesh {
    struct Face {
        int a, b, c;
    };
    struct Piece {
        int paint;
        int firstFace;
        bool mark, front, open;
        float lift;
    };  // one part of the figure
    struct Mark {
        const Part* part;
        Place bone;
        int firstCorner;
    };  // eyes, mouth, signs
    std::vector<Corner> corners;
    std::vector<Face> faces;
    std::vector<Piece> pieces;
    std::vector<Mark> marks;
};

constexpr int markCorners = 13;
// Lays a mark on its ball, `aside` degrees further to the figure's right than the text says.
void layMark(const Figure&, const Mesh::Mark&, float aside, Corner* corners);

void buildMesh(const Figure&, const Action&, const Pose&, std::vector<Cloth>&, Mesh& mesh);

}
