/*
 * Checks the grid search against a slow reference and against small hand-made grids. The random
 * test compares existence and length of a way with shortest(), then walks the way cell by cell.
 * The other two use gridOf() for blocked ends, ranges, areas and straight walks. Cells count from
 * 1, and y = 1 is the lowest row.
 */
#include "platform/zr/AStar2.h"

#include <gtest/gtest.h>
#include <random>

// The rows are read from last to first, so that the lowest comes first in `free`. They must be
// equally long.
static AStar2 gridOf(std::vector<std::string> rows) {  // the first row is the highest
    std::vector<bool> free;
    for (auto row = rows.rbegin(); row != rows.rend(); ++row)
        for (char c : *row) free.push_back(c != '#');
    return AStar2(int(rows[0].size()), int(rows.size()), free);
}

// The length of the shortest path in a grid, found by trying every cell again until nothing changes.
static double shortest(const AStar2& grid, GridCell start, GridCell end) {
    // 1e9 means not reached yet; the test takes a length below 1e8 as reachable.
    std::vector<double> length(std::size_t(grid.columns() * grid.rows()), 1e9);
    auto at = [&](int x, int y) -> double& { return length[std::size_t((y - 1) * grid.columns() + x - 1)]; };
    at(start.x, start.y) = 0;
    for (bool changed = true; changed;) {
        changed = false;
        for (int y = 1; y <= grid.rows(); ++y)
            for (int x = 1; x <= grid.columns(); ++x)
                for (int i = 0; i < 9; ++i) {
                    int dx = i % 3 - 1, dy = i / 3 - 1;
                    // A diagonal step needs both cells beside it free. For a straight step these
                    // two are its own ends. isValid() must also refuse cells outside the grid, or
                    // at() would leave the vector.
                    if (!grid.isValid(x, y) || !grid.isValid(x + dx, y) || !grid.isValid(x, y + dy)) continue;
                    if (!grid.isValid(x + dx, y + dy)) continue;
                    double way = at(x + dx, y + dy) + (dx && dy ? 1.4 : 1);
                    // The margin keeps sums that differ only by rounding from counting as
                    // improvements.
                    if (way < at(x, y) - 1e-6) {
                        at(x, y) = way;
                        changed = true;
                    }
                }
    }
    return at(end.x, end.y);
}

TEST(AStar2, FindsShortestWaysThatCanBeWalked) {
    std::mt19937 dice(3);
    int ways = 0;
    for (int round = 0; round < 300; ++round) {
        int columns = 1 + int(dice() % 25), rows = 1 + int(dice() % 25);
        std::vector<bool> free(std::size_t(columns * rows));
        // Blocks 1 to 50 percent of the cells: in round 0 only the value 0 blocks, in round 49 the
        // values 0 to 49 do.
        for (std::size_t i = 0; i < free.size(); ++i) free[i] = dice() % 100 > unsigned(round % 50);
        AStar2 grid(columns, rows, free);
        for (int query = 0; query < 5; ++query) {
            // Gives 0 to 15, so some cells lie outside the grid. They are skipped, as shortest()
            // would index its vector with them.
            GridCell start{int(dice()) & 15, int(dice()) & 15}, end{int(dice()) & 15, int(dice()) & 15};
            if (!grid.isValid(start.x, start.y) || !grid.isValid(end.x, end.y)) continue;
            double length = shortest(grid, start, end), walked = 0;
            auto way = grid.pathFind(start, end);
            ASSERT_EQ(bool(way), length < 1e8);
            if (!way) continue;
            ++ways;
            ASSERT_TRUE(way->front() == start && way->back() == end);
            for (std::size_t i = 1; i < way->size(); ++i) {
                GridCell a = (*way)[i - 1], b = (*way)[i];
                ASSERT_TRUE(std::abs(a.x - b.x) <= 1 && std::abs(a.y - b.y) <= 1 && !(a == b));
                ASSERT_TRUE(grid.isValid(a.x, b.y) && grid.isValid(b.x, a.y));
                walked += a.x != b.x && a.y != b.y ? 1.4 : 1;
            }
            // Only the lengths are compared, as several ways can be equally short.
            ASSERT_NEAR(walked, length, 1e-6);
        }
    }
    // Without this, the test could pass with hardly a way to check.
    EXPECT_GT(ways, 200);
}

TEST(AStar2, StopsWithinRangeAndLeavesBlockedGround) {
    AStar2 grid = gridOf({"..#..", "..#..", "..#.#"});
    EXPECT_FALSE(grid.pathFind({1, 1}, {4, 1}));
    EXPECT_FALSE(grid.pathFind({1, 1}, {0, 8}) || grid.pathFind({9, 9}, {1, 1}));
    // `range` is measured across the wall
    EXPECT_EQ(grid.pathFind({1, 1}, {4, 3}, 2)->back(), (GridCell{2, 3}));
    EXPECT_EQ(grid.pathFind({1, 1}, {1, 3}, 1)->back(), (GridCell{1, 2}));
    EXPECT_EQ(grid.pathFind({1, 1}, {2, 1}, 5)->size(), 1u);
    EXPECT_EQ(grid.pathFind({5, 1}, {4, 3})->size(), 3u);  // the start is blocked
    // The way must pass (4, 2): a diagonal from (4, 1) to (5, 2) would cut the blocked corner (5,
    // 1).
    EXPECT_EQ(grid.pathFind({4, 1}, {5, 3})->size(), 3u);
    EXPECT_EQ(grid.areaOf(1, 1), grid.areaOf(2, 3));
    EXPECT_NE(grid.areaOf(1, 1), grid.areaOf(5, 3));
}

TEST(AStar2, StraightWalksStopBeforeWhatIsBlocked) {
    // Steps of 24 from x = 15 lead to 39, 63, 87 and 111; the next, 135, is blocked. With range 40
    // the walk ends at 63, which is 37 from 100.
    AStar2 grid = gridOf({"....#..."});
    struct {
        Vec2 from, to;
        float range;
        bool reached;
        Vec2 point;
    } cases[] = {{{15, 15}, {100, 15}, 0, true, {100, 15}},
                 {{15, 15}, {100, 15}, 40, true, {63, 15}},
                 {{15, 15}, {200, 15}, 0, false, {111, 15}},
                 {{110, 15}, {200, 15}, 0, false, {110, 15}},  // blocked at the first step
                 {{15, 15}, {15, 15}, 0, true, {15, 15}},
                 {{15, 15}, {15, 90}, 0, false, {15, 15}}};
    for (auto& c : cases) {
        auto walk = grid.pathFindDirection(c.from, c.to, c.range, 24);
        EXPECT_EQ(walk.reached, c.reached) << c.to.x;
        EXPECT_NEAR((walk.point - c.point).length(), 0, 0.001) << c.to.x;
    }
    EXPECT_EQ(grid.firstPoint({135, 15}, {15, 15}, 24).point, (Vec2{111, 15}));
    EXPECT_FALSE(grid.firstPoint({135, 15}, {135, 45}, 24).reached);
}
