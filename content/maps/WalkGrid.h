#pragma once
// Where figures can walk, in cells of 30 x 30 pixels. Row 0 is the map's upper edge here, and
// its lower edge in the finished file.

#include "content/maps/Land.h"
#include "platform/formats/Maps.h"

namespace content::maps {

struct WalkGrid {
    static constexpr int cell = 30;
    int columns, rows;
    std::vector<std::uint8_t> marks;
    // Pixels per cell that Behind::closed and Behind::veiled things hide. Pixels behind two things count twice.
    std::vector<float> covered, veiled;

    WalkGrid(int width, int height)
        : columns(width / cell), rows(height / cell), marks(std::size_t(columns) * rows, 0), covered(marks.size(), 0),
          veiled(covered) {}
    std::uint8_t& at(int i, int j) { return marks[std::size_t(j) * columns + i]; }
    bool holds(int i, int j) const { return i >= 0 && j >= 0 && i < columns && j < rows; }
    bool walkable(int i, int j) const { return holds(i, j) && !(marks[std::size_t(j) * columns + i] & groundBlocked); }
    bool isCovered(int i, int j) const {  // thin things such as poles don't count
        return holds(i, j) && covered[std::size_t(j) * columns + i] > 0.45f * cell * cell;
    }
    bool walkable(Vec2 p) const { return p.x >= 0 && p.y >= 0 && walkable(int(p.x) / cell, int(p.y) / cell); }

    void block(const std::vector<Vec2>& outline);
    void blockOval(Vec2 centre, float rx, float ry);
    // makes the cells under the floor walkable, whatever lies below
    void bridge(const std::vector<Vec2>& floor) { bridges_.push_back(floor); }

    // Call it after all things are painted. It marks water, chasms, hidden and safe cells, and blocks cells that can't
    // be reached from an entry. Fails if an NPC, an exit or the like is on a blocked cell.
    void finish(const Land&);
    MapRecord record(const Recipe&) const;

private:
    std::size_t numberOf(Vec2 p) const { return std::size_t(int(p.y) / cell * columns + int(p.x) / cell); }
    Vec2 middleOf(int number) const { return {(number % columns + 0.5f) * cell, (number / columns + 0.5f) * cell}; }
    void mark(const std::vector<Vec2>& outline, float reach, std::uint8_t added, std::uint8_t removed);
    void markGround(const Land&);
    std::vector<char> reached(const Recipe&) const;
    void expectReached(Vec2, const Line&, const std::vector<char>& known) const;
    std::vector<Vec2> placesFor(const Item& monsters, float lowest, Dice&) const;
    std::vector<std::vector<Vec2>> bridges_;
};

}
