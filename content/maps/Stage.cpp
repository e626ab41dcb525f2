#include "content/maps/Stage.h"

namespace content::maps {

void Stage::paint(Canvas& picture) {
    std::stable_sort(pieces.begin(), pieces.end(), [](const Piece& a, const Piece& b) { return a.foot < b.foot; });
    Canvas layer;
    for (const Piece& piece : pieces) {
        const int x0 = std::max(0, int(piece.low.x)), y0 = std::max(0, int(piece.low.y));
        const int x1 = std::min(picture.width, int(piece.high.x) + 1),
                  y1 = std::min(picture.height, int(piece.high.y) + 1);
        if (x1 <= x0 || y1 <= y0) continue;
        layer.width = x1 - x0, layer.height = y1 - y0;
        layer.pixels.assign(std::size_t(layer.width) * layer.height, Colour{});
        piece.paint(layer, Vec2{float(-x0), float(-y0)});
        for (int y = 0; y < layer.height; ++y)
            for (int x = 0; x < layer.width; ++x) {
                const Colour c = layer.at(x, y);
                if (c[3] <= 0.002f) continue;
                Colour& p = picture.at(x0 + x, y0 + y);
                p = p * (1 - c[3]) + c;
                const int i = (x0 + x) / WalkGrid::cell, j = (y0 + y) / WalkGrid::cell;
                if (c[3] <= 0.5f || (j + 1) * WalkGrid::cell >= piece.foot || !grid.holds(i, j)) continue;
                const std::size_t cell = std::size_t(j) * grid.columns + i;
                if (piece.behind == Behind::closed) grid.covered[cell] += 1;
                if (piece.behind == Behind::veiled) grid.veiled[cell] += 1;
            }
    }
}

}
