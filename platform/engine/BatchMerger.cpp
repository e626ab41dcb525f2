/*
 * Reorders and joins the batches of each layer so that fewer draws are needed, without changing
 * what covers what. For a source batch, findCells() finds the part of a coarse grid that it
 * touches, levelFor() how high it must lie, batchFor() picks or makes the merged batch, and
 * cover() records it in the grid. write() then puts out the merged batches level by level, with
 * their indices in one run.
 */
#include "platform/engine/BatchMerger.h"

#include <numeric>

namespace engine {

static constexpr int none = -1;

void BatchMerger::merge(DrawList& list) {
    indices_.clear();
    for (std::size_t i = 0; i < list.layerCount; ++i) merge(list.layers[i], list);
    // write() copies from the old indices, so they are replaced only when the last layer is done.
    list.indices.swap(indices_);
}

void BatchMerger::merge(Layer& layer, const DrawList& list) {
    cellLevels_.fill(0);
    cellKinds_.fill(0xffff);
    byTexture_.fill(none);
    kinds_.clear();
    merged_.clear();
    nextSource_.assign(layer.batches.size(), none);
    int lowest = 0, highest = 0;
    for (std::size_t i = 0; i < layer.batches.size(); ++i) {
        const Batch& source = layer.batches[i];
        // Masked batches keep their order, because each switch to another mask draws that mask again.
        const bool isMasked = source.mask >= 0;
        // With `highest` at 3, a masked batch gets level 4 and later ones start at 5, so nothing
        // joins it or moves past it.
        if (isMasked) lowest = highest + 1;
        findCells(source, layer, list);
        int kind = kindOf(source);
        Merged& into = merged_[std::size_t(batchFor(kind, std::max(lowest, levelFor(kind))))];
        if (into.firstSource == none) into.firstSource = int(i);
        else nextSource_[std::size_t(into.lastSource)] = int(i);
        into.lastSource = int(i);
        // The merged batch can lie higher than levelFor() asked, so its own level goes into the
        // grid.
        cover(kind, into.level);
        highest = std::max(highest, into.level);
        if (isMasked) lowest = highest + 1;
    }
    write(layer, list);
    // Comes after write(), which still reads the source batches.
    layer.batches.swap(batches_);
}

void BatchMerger::findCells(const Batch& source, const Layer& layer, const DrawList& list) {
    constexpr std::uint32_t indicesPerQuad = 6;
    const float perX = columns / layer.view.width, perY = rows / layer.view.height;
    // Points outside the view count for the cells at its edge. In a view 960 wide, x 100 is in
    // column 100 * 48 / 960 = 5.
    auto cell = [](float at, int count) { return int(std::clamp(at, 0.0f, float(count - 1))); };
    cells_.clear();
    for (std::uint32_t i = 0; i < source.indexCount; i += indicesPerQuad) {
        const std::uint16_t* index = &list.indices[source.firstIndex + i];
        Vec2 low = list.vertices[source.firstVertex + index[0]].at, high = low;
        for (std::uint32_t k = 1; k < std::min(indicesPerQuad, source.indexCount - i); ++k) {
            Vec2 at = list.vertices[source.firstVertex + index[k]].at;
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
        Cells next{cell(low.x * perX, columns), cell(high.x * perX, columns), cell(low.y * perY, rows),
                   cell(high.y * perY, rows)};
        if (!cells_.empty()) {
            Cells& last = cells_.back();
            bool goesOn = next.low == last.low && next.high == last.high && next.left >= last.left &&
                          next.left <= last.right + 1;  // side by side, like a text's letters
            if (goesOn) {
                last.right = std::max(last.right, next.right);
                continue;
            }
        }
        cells_.push_back(next);
    }
}

// `firstVertex` must be equal because indices are relative to it: joined runs of indices must mean
// the same vertices.
static bool alike(const Batch& a, const Batch& b) {
    return a.textures[0] == b.textures[0] && a.textureCount == b.textureCount && a.isPlain == b.isPlain &&
           a.blend == b.blend && a.mask == b.mask && a.scissor == b.scissor && a.firstVertex == b.firstVertex &&
           (a.look == b.look || (a.look && b.look && *a.look == *b.look));
}

int BatchMerger::kindOf(const Batch& source) {
    // The hash is often the address itself, whose low bits hardly vary; the division drops them.
    // `first` refers into byTexture_, so it stays valid when kinds_ grows.
    int& first =
        byTexture_[std::hash<const Texture*>()(source.textures[0]) / alignof(std::max_align_t) % byTexture_.size()];
    for (int kind = first; kind != none; kind = kinds_[std::size_t(kind)].nextInBucket)
        if (alike(*kinds_[std::size_t(kind)].example, source)) return kind;
    kinds_.push_back({&source, none, first});
    return first = int(kinds_.size()) - 1;
}

// An empty cell has kind 0xffff and level 0, so the first batch there gets level 1. Another kind
// on top of it gets 2, and the first kind on top of that gets 3. Over its own kind alone, it stays
// at 1.
int BatchMerger::levelFor(int kind) const {
    int level = 0;
    for (const Cells& cells : cells_) {
        for (int row = cells.low; row <= cells.high; ++row) {
            for (int i = row * columns + cells.left; i <= row * columns + cells.right; ++i)
                level = std::max(level, cellLevels_[std::size_t(i)] + (cellKinds_[std::size_t(i)] != kind));
        }
    }
    return level;
}

// The first batch of this kind at that level or higher; a new one if there is none.
int BatchMerger::batchFor(int kind, int level) {
    int* found = &kinds_[std::size_t(kind)].lowest;
    while (*found != none && merged_[std::size_t(*found)].level < level) found = &merged_[std::size_t(*found)].above;
    if (*found != none) return *found;
    // The link is written before push_back(), which can move merged_ and with it the place that
    // `found` points to. A new batch is added only after lower ones, so the chain stays sorted by
    // level.
    const int made = *found = int(merged_.size());
    merged_.push_back({level, none, none, none});
    return made;
}

void BatchMerger::cover(int kind, int level) {
    for (const Cells& cells : cells_) {
        for (int row = cells.low; row <= cells.high; ++row) {
            int first = row * columns + cells.left, count = cells.right - cells.left + 1;
            std::fill_n(cellLevels_.begin() + first, count, std::uint16_t(level));
            std::fill_n(cellKinds_.begin() + first, count, std::uint16_t(kind));
        }
    }
}

void BatchMerger::write(const Layer& layer, const DrawList& list) {
    order_.resize(merged_.size());
    std::iota(order_.begin(), order_.end(), 0);
    std::ranges::sort(order_, {}, [&](int i) { return std::pair(merged_[std::size_t(i)].level, i); });
    batches_.clear();
    for (int i : order_) {
        const int firstSource = merged_[std::size_t(i)].firstSource;
        // The first source lends its state to the whole batch; alike() made sure that the others
        // match it.
        Batch& batch = batches_.emplace_back(layer.batches[std::size_t(firstSource)]);
        batch.firstIndex = std::uint32_t(indices_.size());
        for (int source = firstSource; source != none; source = nextSource_[std::size_t(source)]) {
            const Batch& next = layer.batches[std::size_t(source)];
            auto first = list.indices.begin() + next.firstIndex;
            indices_.insert(indices_.end(), first, first + next.indexCount);
        }
        batch.indexCount = std::uint32_t(indices_.size()) - batch.firstIndex;
    }
}

}  // namespace engine
