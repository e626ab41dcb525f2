/*
 * Paints the stage's pieces from far to near, each on a cleared layer cut to its box, then blends
 * that layer into the picture. Along the way it adds up the hidden pixels per cell, which WalkGrid
 * reads later when it marks the ground.
 */
#include "content/maps/Stage.h"

namespace content::maps {

void Stage::paint(Raster& picture) {
    // Stable, so pieces with the same foot keep the order in which they were added.
    std::stable_sort(pieces.begin(), pieces.end(), [](const Piece& a, const Piece& b) { return a.foot < b.foot; });
    Raster layer;
    for (const Piece& piece : pieces) {
        const int left = std::max(0, int(piece.low.x)), top = std::max(0, int(piece.low.y));
        const int right = std::min(picture.width, int(piece.high.x) + 1);
        const int bottom = std::min(picture.height, int(piece.high.y) + 1);
        if (right <= left || bottom <= top) continue;
        layer.width = right - left;
        layer.height = bottom - top;
        layer.pixels.assign(std::size_t(layer.width) * layer.height, Ink{});
        piece.paint(layer, Vec2{float(-left), float(-top)});
        layOver(picture, layer, left, top, piece);
    }
}

// Also counts the pixels of each cell that the piece hides.
void Stage::layOver(Raster& picture, const Raster& layer, int left, int top, const Piece& piece) {
    for (int y = 0; y < layer.height; ++y) {
        for (int x = 0; x < layer.width; ++x) {
            const Ink colour = layer.at(x, y);
            const float alpha = colour[3];
            if (alpha <= 0.002f) continue;
            Ink& pixel = picture.at(left + x, top + y);
            // The colour isn't multiplied by alpha here, so layers must hold premultiplied
            // colours.
            pixel = pixel * (1 - alpha) + colour;
            const int i = (left + x) / WalkGrid::cell, j = (top + y) / WalkGrid::cell;
            // Only cells wholly above the foot count: with foot 100, row 2 ends at 90 and counts,
            // row 3 doesn't.
            if (alpha <= 0.5f || (j + 1) * WalkGrid::cell >= piece.foot || !grid.holds(i, j)) continue;
            const std::size_t cell = std::size_t(j) * grid.columns + i;
            if (piece.behind == Behind::closed) grid.covered[cell] += 1;
            if (piece.behind == Behind::veiled) grid.veiled[cell] += 1;
        }
    }
}

}
