#pragma once
// Fewer batches for a device that takes one texture at a time: what shows the same texture is drawn together, wherever
// nothing that it touches belongs between. What overlaps keeps its order, so the picture stays the same.

#include "platform/engine/DrawList.h"

namespace engine {

class Gathering {
public:
    void gather(DrawList&);

private:
    // The view in cells. Each knows the level of what lies uppermost there, and its kind. Batches are drawn level by
    // level, and what overlaps lies on different ones, unless it is of one kind.
    static constexpr int columns = 48, rows = 27;
    struct Cells {
        int left, right, low, high;  // the last ones included
    };
    struct Gathered {
        int level, firstRun, lastRun;
        int above;  // the next one of its kind; -1: none
    };
    struct Kind {  // what goes into one batch, if it can
        const Batch* example;
        int lowest;     // the first of its batches
        int neighbour;  // the next kind in the same place of byTexture_
    };

    void gather(Layer&, const DrawList&);
    void findCells(const Batch&, const Layer&, const DrawList&);
    int kindOf(const Batch&);
    int levelFor(int kind) const;  // the lowest on which it covers nothing that belongs over it
    int batchFor(int kind, int level);
    void cover(int kind, int level);
    void write(const Layer&, const DrawList&);

    std::array<std::uint16_t, std::size_t(columns) * rows> levels_{}, kinds_{};
    std::array<int, 256> byTexture_{};
    std::vector<Kind> known_;
    std::vector<Gathered> gathered_;
    std::vector<int> nextRun_;  // by the layer's batches as they came
    std::vector<int> order_;
    std::vector<Cells> cells_;  // of the one at hand
    std::vector<Batch> batches_;
    std::vector<std::uint16_t> indices_;
};

}  // namespace engine
