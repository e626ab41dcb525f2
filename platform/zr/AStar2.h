#pragma once
// Where one can walk on a map, and the ways there. Cells count from 1 at the lower left; all else is in pixels.
//
// Ways are shortest ones over the eight neighbours; a diagonal step needs both cells beside it free, so nobody squeezes
// through a corner. Making a grid measures the distances from four far places once. They tell a search which way leads
// nowhere: it looks at little more than the way itself, in mazes too. That there is no way is known without a search.

#include "platform/base/Geometry.h"

#include <array>
#include <optional>
#include <vector>

struct MapRecord;

struct GridCell {
    int x = 0, y = 0;
    RECORD(x, y)
};

class AStar2 {
public:
    explicit AStar2(const MapRecord& map);
    AStar2(int columns, int rows, const std::vector<bool>& free, Size cell = {30, 30});  // row by row from the lowest

    int columns() const { return columns_; }
    int rows() const { return rows_; }
    bool isValid(int x, int y) const { return areaOf(x, y) != 0; }  // false outside
    int areaOf(int x, int y) const;                                 // cells of one area reach each other; 0 is blocked
    int areas() const { return areaCount_; }                        // they count from 1

    // From start to end, both included; it may end as soon as it is within so many cells of the end, which then may be
    // blocked itself. None when there is no way.
    std::optional<std::vector<GridCell>> pathFind(GridCell start, GridCell end, int range = 0);

    // Straight ahead, looking at the ground at each step. A walk ends at `to`, within `range` of it, or before the
    // first blocked step: then `point` is where it got to, at worst `from`.
    struct Walk {
        bool reached;
        Vec2 point;
    };
    Walk pathFindDirection(Vec2 from, Vec2 to, float range, float step) const;
    Walk firstPoint(Vec2 from, Vec2 to, float step) const;  // the first free place; `to` when there is none

private:
    static constexpr int landmarks = 4;  // the corners of the largest area
    using Distances = std::array<int, landmarks>;
    struct Entry {
        unsigned left;
        short x, y;
        unsigned char direction;
    };

    bool inside(int x, int y) const { return x > 0 && y > 0 && x <= columns_ && y <= rows_; }
    bool free(Vec2 point) const;
    std::size_t at(auto cell) const { return std::size_t(cell.y * stride_ + cell.x); }
    int findAreas();  // the largest one
    void measure(int area);
    Entry newSearch(GridCell start);
    template <class Visit> void flood(GridCell start, Visit&& visit);
    template <class Estimate> void search(GridCell start, GridCell end, Estimate&& estimate);
    template <class Push> void step(const Entry& from, Push&& push);
    std::optional<std::vector<GridCell>> wayOut(GridCell start, GridCell end, int range);
    std::vector<GridCell> wayBack(GridCell start, GridCell end) const;
    std::optional<GridCell> nearestInRange(GridCell end, int range, GridCell start) const;

    int areaCount_ = 0;
    int columns_, rows_, stride_;  // a blocked cell surrounds the grid, so nobody looks outside
    Size size_;                    // of a cell
    std::array<std::ptrdiff_t, 8> offsets_;

    // Of each cell. Apart, because a long way touches many: what fits into the cache is quick.
    std::vector<int> areas_;
    std::vector<unsigned char> walls_;    // a bit for each blocked neighbour
    std::vector<Distances> distances_;    // 0 in other areas
    std::vector<unsigned> left_;          // of the running search: the more, the shorter the way from its start
    std::vector<unsigned char> entered_;  // in which direction it came

    unsigned full_ = 0, budget_ = 0;            // what a search starts with; all of earlier searches have left less
    std::array<std::vector<Entry>, 16> queue_;  // by the way's estimated length, modulo 16
};
