/*
 * Turns a MapRecord into cells and groups that can be asked for by pixel. The constructor takes
 * the areas found by AStar2 and renumbers them as groups, those with jumps first, so that the list
 * of jumps needs no entries for the rest. Later queries go from pixel to cell, from cell to area
 * and from area to group, where 0 means that nobody can stand there.
 */
#include "core/game/MapGround.h"

#include "platform/base/Errors.h"

MapGround::MapGround(MapRecord map) : map_(std::move(map)), paths_(map_) {
    // Gives an area its group number when a jump first touches it. The list of jumps grows by one
    // entry at the same time, so its new size is the number.
    auto group = [&](Vec2 point) -> int {
        GridCell cell = getGridByPixel(point);
        std::size_t area = std::size_t(paths_.areaOf(cell.x, cell.y));
        std::string where = std::to_string(int(point.x)) + "/" + std::to_string(int(point.y));
        require(area != 0, "a jump ends where nobody can stand: " + where);
        if (groups_.size() <= area) groups_.resize(area + 1);
        if (groups_[area] == 0) {
            groupJumpData_.emplace_back();
            groups_[area] = maxGroup();
        }
        return groups_[area];
    };
    for (const MapJump& jump : map_.jumps) {
        guarded("map", [&] {
            Vec2 below{0, float(gridOffsetY())}, a = jump.from - below, b = jump.to - below;
            // Both groups are fetched before anything is stored, since group() may enlarge the
            // list that the next lines index. A failure at the second end also leaves no link in
            // one direction only.
            int groupA = group(a), groupB = group(b);
            groupJumpData_[std::size_t(groupA - 1)].push_back({a, b, groupB});
            groupJumpData_[std::size_t(groupB - 1)].push_back({b, a, groupA});
        });
    }
    // Areas without jumps get the numbers after maxGroup(). If only areas 3 and 1 of three are
    // linked, in this order, they become groups 1 and 2, and area 2 becomes group 3. Entry 0 stays
    // 0.
    groups_.resize(std::size_t(paths_.areas()) + 1);
    int last = maxGroup();
    for (std::size_t area = 1; area < groups_.size(); ++area)
        if (groups_[area] == 0) groups_[area] = ++last;
}

GridCell MapGround::getGridByPixel(Vec2 point) const {
    auto cell = [](float at, int size) {
        // The limits keep the conversion to int defined for huge values, and fmin() also replaces
        // a NaN by the upper one.
        int number = int(std::fmax(std::fmin(std::floor(at / float(size)), 1e9f), -1e9f)) + 1;
        return number == 0 ? 1 : number;  // a point just left of or below the grid
    };
    return {cell(point.x, map_.cellWidth), cell(point.y, map_.cellHeight)};
}

Vec2 MapGround::getPixelByGrid(GridCell cell) const {
    return {float(map_.cellWidth) * (float(cell.x) - 0.5f), float(map_.cellHeight) * (float(cell.y) - 0.5f)};
}

int MapGround::getGridRangeByPixelRange(float pixels) const { return int(std::ceil(pixels / float(map_.cellWidth))); }

bool MapGround::isPixelAttainable(Vec2 point) const { return getGridGroup(getGridByPixel(point)) != 0; }

// Rows follow each other from the bottom: with 60 columns, cell 2/3 is at 2 * 60 + 1 = 121. A
// result of 0 doesn't prove that the cell is on the map, as free ground can have it too.
int MapGround::getGridMaskData(GridCell cell) const {
    if (cell.x < 1 || cell.y < 1 || cell.x > map_.columns || cell.y > map_.rows) return 0;
    return map_.ground[std::size_t(cell.y - 1) * std::size_t(map_.columns) + std::size_t(cell.x - 1)];
}

int MapGround::getGridGroup(GridCell cell) const { return groups_[std::size_t(paths_.areaOf(cell.x, cell.y))]; }

const std::vector<JumpLink>& MapGround::jumpsOf(int group) const {
    // The result is a reference, so groups without jumps need an empty list that outlives the
    // call.
    static const std::vector<JumpLink> none;
    return group >= 1 && group <= maxGroup() ? groupJumpData_[std::size_t(group - 1)] : none;
}
