#pragma once
// The walking grid of a map, the areas that its cells form, and the jumps between them. Points are in pixels of the
// map, from the grid's lower left corner. Cells and groups count from 1.

#include "platform/formats/Maps.h"
#include "platform/zr/AStar2.h"

struct JumpLink {
    Vec2 from, to;
    int group = 0;  // the group in which the jump lands
};

class MapGround {
public:
    explicit MapGround(MapRecord map);

    const MapRecord& map() const { return map_; }
    AStar2& paths() { return paths_; }
    int gridOffsetY() const { return map_.height % map_.cellHeight; }  // the part of the picture below the grid

    GridCell getGridByPixel(Vec2 point) const;  // a point on a border belongs to the right or upper cell
    Vec2 getPixelByGrid(GridCell cell) const;   // the cell's middle
    int getGridRangeByPixelRange(float pixels) const;
    bool isPixelAttainable(Vec2 point) const;  // anybody can stand there
    int getGridMaskData(GridCell cell) const;  // the cell's flags; 0 outside of the map

    // Cells of one group can be reached from each other on foot. 0: can't be entered.
    int getGridGroup(GridCell cell) const;
    int maxGroup() const { return int(groupJumpData_.size()); }  // the last group that a jump leads to or from
    const std::vector<JumpLink>& jumpsOf(int group) const;

private:
    MapRecord map_;
    AStar2 paths_;
    std::vector<int> groups_;  // [area of paths_]: its group. Groups with jumps have the lowest numbers
    std::vector<std::vector<JumpLink>> groupJumpData_;
};
