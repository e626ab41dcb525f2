// Path finding on maps of 1000 x 1000 cells, and making their grids.

#include "platform/zr/AStar2.h"

#include <benchmark/benchmark.h>
#include <queue>
#include <random>

static constexpr int side = 1000;

// A square map, stored row by row, with its own dice. The fixed seed makes each map the same in
// every run.
struct SampleMap {
    std::vector<bool> free = std::vector<bool>(side * side, true);
    std::mt19937 dice{1};

    // Cells count from 0 here, and x 3, y 2 is element 2003. AStar2 counts from 1, so callers add
    // one.
    std::vector<bool>::reference at(int x, int y) { return free[std::size_t(y * side + x)]; }
    // The bounds are checked first, since at() doesn't check them. Everything outside counts as
    // wall.
    bool blocked(int x, int y) { return x < 0 || y < 0 || x >= side || y >= side || !at(x, y); }
    bool chance(unsigned percent) { return dice() % 100 < percent; }
};

static SampleMap scattered(unsigned percent) {
    SampleMap map;
    for (std::size_t i = 0; i < map.free.size(); ++i) map.free[i] = !map.chance(percent);
    return map;
}

// Starts with random noise and smooths it five times: a cell becomes wall if at least five of the
// nine cells around and including it are walls. This leaves winding hollows.
static SampleMap cave() {
    SampleMap map = scattered(45);
    for (int round = 0; round < 5; ++round) {
        // Counting needs the state before this round, or cells already changed would influence
        // their neighbours.
        SampleMap last = map;
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                int walls = 0;
                // The nine values of i run over the 3 x 3 block, with 4 as the cell itself. A
                // corner of the map has five cells outside, so it always becomes wall.
                for (int i = 0; i < 9; ++i) walls += last.blocked(x + i % 3 - 1, y + i / 3 - 1);
                map.at(x, y) = walls < 5;
            }
    }
    return map;
}

// Digs from the top left corner with a stack instead of recursion, which could go too deep on a
// map of this size. Steps are two cells long, so corridors lie on even coordinates, and each such
// cell is reached by just one way.
static SampleMap maze(unsigned percentOpened) {  // corridors one cell wide
    SampleMap map;
    map.free.assign(map.free.size(), false);
    std::vector<std::pair<int, int>> open{{0, 0}};
    map.at(0, 0) = true;
    while (!open.empty()) {
        auto [x, y] = open.back();
        std::vector<std::pair<int, int>> ways;
        for (auto [dx, dy] : {std::pair{2, 0}, {-2, 0}, {0, 2}, {0, -2}}) {
            bool inside = x + dx >= 0 && y + dy >= 0 && x + dx < side && y + dy < side;
            if (inside && !map.at(x + dx, y + dy)) ways.push_back({dx, dy});
        }
        // A dead end: go back to the previous cell, which may still have other ways. The maze is
        // complete when the stack is empty.
        if (ways.empty()) {
            open.pop_back();
            continue;
        }
        auto [dx, dy] = ways[map.dice() % ways.size()];
        // Opens the target and the wall before it: a step from 4, 6 to the right opens 5, 6 and 6,
        // 6.
        map.at(x + dx / 2, y + dy / 2) = map.at(x + dx, y + dy) = true;
        open.push_back({x + dx, y + dy});
    }
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            // An odd sum means that one coordinate is even and the other odd, so the cell lies
            // between two corridor cells, and opening it can close a loop. With 0 percent nothing
            // opens.
            if ((x + y) % 2 && map.chance(percentOpened)) map.at(x, y) = true;
        }
    return map;
}

// Walls at every twentieth row and column make square rooms. Each stretch of wall between two
// crossings gets a door with a chance of 70 percent, so some rooms may have no way out.
static SampleMap rooms() {
    SampleMap map;
    for (int wall = 20; wall < side; wall += 20) {
        for (int i = 0; i < side; ++i) map.at(wall, i) = map.at(i, wall) = false;
    }
    for (int wall = 20; wall < side; wall += 20) {
        for (int i = 0; i < side; i += 20) {
            // The door lies 1 to 18 cells after the crossing, so it never falls on a crossing,
            // where it would lead nowhere.
            if (map.chance(70)) map.at(wall, i + 1 + int(map.dice() % 18)) = true;
            if (map.chance(70)) map.at(i + 1 + int(map.dice() % 18), wall) = true;
        }
    }
    return map;
}

// The cell of the largest connected area that is nearest to `goal`.
static GridCell nearest(const AStar2& grid, GridCell goal) {
    // There can't be more areas than cells. Element 0 stays empty, because blocked cells have area
    // 0.
    std::vector<int> sizes(std::size_t(side * side) + 1);
    int largest = 0;
    for (int i = 0; i < side * side; ++i) {
        int area = grid.areaOf(i % side + 1, i / side + 1);
        if (area && ++sizes[std::size_t(area)] > sizes[std::size_t(largest)]) largest = area;
    }
    // Starts outside the map, farther from the goal than any cell in it. On equal distance the
    // earlier cell is kept.
    GridCell best{side * 2, side * 2};
    auto distance = [&](GridCell c) { return std::abs(c.x - goal.x) + std::abs(c.y - goal.y); };
    for (int i = 0; i < side * side; ++i) {
        GridCell c{i % side + 1, i / side + 1};
        if (grid.areaOf(c.x, c.y) == largest && distance(c) < distance(best)) best = c;
    }
    return best;
}

// Both ends are taken from the largest area, so a way exists and the result can be dereferenced.
// Finding them isn't timed.
static void cornerToCorner(benchmark::State& state, SampleMap map) {
    AStar2 grid(side, side, map.free);
    GridCell start = nearest(grid, {1, 1}), end = nearest(grid, {side, side});
    std::size_t cells = 0;
    for (auto _ : state) cells = grid.pathFind(start, end)->size();
    state.counters["cells"] = double(cells);
}
BENCHMARK_CAPTURE(cornerToCorner, open, scattered(0))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(cornerToCorner, tenthBlocked, scattered(10))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(cornerToCorner, thirdBlocked, scattered(30))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(cornerToCorner, cave, cave())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(cornerToCorner, rooms, rooms())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(cornerToCorner, maze, maze(0))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(cornerToCorner, mazeWithLoops, maze(10))->Unit(benchmark::kMillisecond);

static void anywhere(benchmark::State& state, SampleMap map) {
    AStar2 grid(side, side, map.free);
    int area = grid.areaOf(nearest(grid, {side / 2, side / 2}).x, nearest(grid, {side / 2, side / 2}).y);
    auto place = [&] {
        GridCell c;
        // Draws again until the cell lies in the chosen area, so that each search has a way to
        // find.
        do c = {1 + int(map.dice() % side), 1 + int(map.dice() % side)};
        while (grid.areaOf(c.x, c.y) != area);
        return c;
    };
    // Drawing the two places is timed along with the search. The dice continue from where the map
    // left them, so the places are repeatable as well.
    for (auto _ : state) benchmark::DoNotOptimize(grid.pathFind(place(), place()));
}
BENCHMARK_CAPTURE(anywhere, tenthBlocked, scattered(10))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(anywhere, thirdBlocked, scattered(30))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(anywhere, rooms, rooms())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(anywhere, maze, maze(0))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(anywhere, cave, cave())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(anywhere, mazeWithLoops, maze(10))->Unit(benchmark::kMillisecond);

static void noWay(benchmark::State& state) {
    SampleMap map = scattered(10);
    // Two walls of 50 cells, along column 950 and row 950, cut off the bottom right corner where
    // the goal lies.
    for (int i = 0; i < 50; ++i) map.at(side - 50, side - 1 - i) = map.at(side - 1 - i, side - 50) = false;
    // Start and goal may have been blocked by chance. Opening them makes sure that the walls are
    // what stops the search.
    map.at(0, 0) = map.at(side - 1, side - 1) = true;
    AStar2 grid(side, side, map.free);
    for (auto _ : state) benchmark::DoNotOptimize(grid.pathFind({1, 1}, {side, side}));
}
BENCHMARK(noWay)->Unit(benchmark::kMillisecond);

static void makingAGrid(benchmark::State& state, int columns, int rows) {
    std::vector<bool> free = scattered(10).free;
    // Takes the first cells of the large map, 15000 for 150 x 100. Each cell was drawn
    // independently, so about a tenth stays blocked whatever the width.
    free.resize(std::size_t(columns * rows));
    for (auto _ : state) benchmark::DoNotOptimize(AStar2(columns, rows, free));
}
BENCHMARK_CAPTURE(makingAGrid, usualMap, 150, 100)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(makingAGrid, thousandSquared, side, side)->Unit(benchmark::kMillisecond);
