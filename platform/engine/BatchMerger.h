#pragma once
// Merges batches with the same texture, for a device that draws one texture at a time. Batches stay apart if they
// overlap something that is drawn between them.

#include "platform/engine/DrawList.h"

namespace engine {

class BatchMerger {
public:
    void merge(DrawList&);

private:
    // Batches are drawn level by level. Those that overlap get different levels, unless they are of one kind. So each
    // cell of the view stores the level and kind of its topmost batch. A source is a batch before merging.
    static constexpr int columns = 48, rows = 27;
    struct Cells {
        int left, right, low, high;  // inclusive
    };
    struct Merged {
        int level, firstSource, lastSource;
        int above;  // the next batch of the same kind; -1: none
    };
    struct Kind {  // batches that can be merged if nothing lies between them
        const Batch* example;
        int lowest;        // the first of its batches in `merged_`
        int nextInBucket;  // the next kind in the same entry of byTexture_; -1: none
    };

    void merge(Layer&, const DrawList&);
    void findCells(const Batch&, const Layer&, const DrawList&);
    int kindOf(const Batch&);
    // The lowest level at which the current source is drawn above everything that it overlaps.
    int levelFor(int kind) const;
    int batchFor(int kind, int level);
    void cover(int kind, int level);
    void write(const Layer&, const DrawList&);

    std::array<std::uint16_t, std::size_t(columns) * rows> cellLevels_{}, cellKinds_{};
    std::array<int, 256> byTexture_{};
    std::vector<Kind> kinds_;
    std::vector<Merged> merged_;
    std::vector<int> nextSource_;  // [source]: the next one in the same merged batch; -1: none
    std::vector<int> order_;
    std::vector<Cells> cells_;  // of the current source
    std::vector<Batch> batches_;
    std::vector<std::uint16_t> indices_;
};

}  // namespace engine
