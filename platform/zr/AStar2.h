#pragma once
// Which cells of a map are free, and the paths between them. Cells count from 1 at the lower left. A Vec2 is in pixels.
//
// Paths are the shortest ones over the eight neighbours of each cell. A diagonal step needs both cells beside it free,
// so that nobody passes through a corner. The constructor measures the distances from four far cells (landmarks). With
// these, a search visits little more than the path itself, also in mazes.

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
    bool isValid(int x, int y) const { return areaOf(x, y) != 0; }  // a free cell
    int areaOf(int x, int y) const;                                 // cells of one area reach each other; 0 is blocked
    int areas() const { return areaCount_; }                        // how many; numbered from 1

    // The path from start to end, both included. With a range, it stops at the first cell that is within `range` cells
    // of the end; then the end may be blocked. Nothing if there is no path.
    std::optional<std::vector<GridCell>> pathFind(GridCell start, GridCell end, int range = 0);

    // Goes straight ahead to `to`, or within `range` of it, and stops before the first blocked step. `point` is the
    // last free place, at worst `from`.
    struct Walk {
        bool reached;
        Vec2 point;
    };
    Walk pathFindDirection(Vec2 from, Vec2 to, float range, float step) const;
    Walk firstPoint(Vec2 from, Vec2 to, float step) const;  // the first free place; `to` when there is none

private:
    static constexpr int landmarkCount = 4;  // at the corners of the largest area
    using Distances = std::array<int, landmarkCount>;
    struct Entry {
        unsigned score;
        short x, y;
        unsigned char direction;
    };

    bool inside(int x, int y) const { return x > 0 && y > 0 && x <= columns_ && y <= rows_; }
    bool isFree(Vec2 point) const;
    std::size_t at(auto cell) const { return std::size_t(cell.y * stride_ + cell.x); }
    int findAreas();  // returns the largest area
    void measureDistances(int area);
    Entry newSearch(GridCell start);
    template <class Visit> void flood(GridCell start, Visit&& visit);
    template <class Estimate> void search(GridCell start, GridCell end, Estimate&& estimate);
    template <class Push> void step(const Entry& from, Push&& push);
    std::optional<std::vector<GridCell>> wayOut(GridCell start, GridCell end, int range);
    std::vector<GridCell> tracePath(GridCell start, GridCell end) const;
    std::optional<GridCell> nearestInRange(GridCell end, int range, GridCell start) const;

    int areaCount_ = 0;
    int columns_, rows_, stride_;  // blocked cells surround the grid, so that no search leaves it
    Size cellSize_;
    std::array<std::ptrdiff_t, 8> offsets_;

    // For each cell. Separate arrays, as a long path visits many cells, and small arrays fit into the cache.
    std::vector<int> areas_;
    std::vector<unsigned char> walls_;    // a bit for each blocked neighbour
    std::vector<Distances> distances_;    // from each landmark; 0 outside the largest area
    std::vector<unsigned> scores_;        // fullScore_ minus the path's cost; lower ones are from earlier searches
    std::vector<unsigned char> entered_;  // the direction of the step into the cell

    unsigned fullScore_ = 0, longestPath_ = 0;  // fullScore_: the start's score, above all scores of earlier searches
    std::array<std::vector<Entry>, 16> queue_;  // by the path's estimated length, modulo 16
};
