#pragma once
// Questions about the ground of any map, by the map's id.

#include "core/game/MapGround.h"

// The ground of a map's picture, read when it is first used. Maps may share a picture, and then share this.
MapGround& mapGround(int resid);

namespace MapUtil {

MapGround& getMaskData(int mapId);

// Unlike MapGround's, this function counts a point on a border to the previous cell: 30 is in cell 1, 31 in cell 2.
GridCell getGridByPixel(Vec2 point);
bool isGridAttainable(int mapId, GridCell cell);
bool isPixelAttainable(int mapId, Vec2 point);

// Where the map has to lie so that the view shows a character at this point, but nothing beyond the map's edges.
Vec2 changeRolePositionToMapPostiton(int mapId, Vec2 role);
Vec2 mapPosition(const MapRecord& map, Vec2 role, Size view);

}
