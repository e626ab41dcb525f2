#pragma once
// The ground of one map: cells of the walking grid, the areas that they form, and the jumps between those. Points are
// in pixels of the map, which count from the grid's lower-left corner; cells and groups count from 1.

#include "platform/formats/Maps.h"
#include "platform/zr/AStar2.h"

struct JumpLink {
    Vec2 from, to;
    int group = 0;  // in which it lands
};

class MapGround {
public:
    explicit MapGround(MapRecord map);

    const MapRecord& map() const { return map_; }
    AStar2& paths() { return paths_; }
    int gridOffsetY() const { return map_.height % map_.cellHeight; }  // below the grid: the picture's rest

    GridCell getGridByPixel(Vec2 point) const;  // one on a border belongs to the right or upper cell
    Vec2 getPixelByGrid(GridCell cell) const;   // its middle
    int getGridRangeByPixelRange(float pixels) const;
    bool isPixelAttainable(Vec2 point) const;
    int getGridMaskData(GridCell cell) const;  // its marks, none outside

    // Cells of one group reach each other on foot. 0: nobody stands there.
    int getGridGroup(GridCell cell) const;
    int maxGroup() const { return int(groupJumpData_.size()); }  // the last one that a jump touches
    const std::vector<JumpLink>& jumpsOf(int group) const;

private:
    MapRecord map_;
    AStar2 paths_;
    std::vector<int> groups_;  // of each area; those with jumps come first
    std::vector<std::vector<JumpLink>> groupJumpData_;
};
