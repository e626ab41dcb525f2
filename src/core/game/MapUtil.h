#pragma once

#include "core/game/MapGround.h"

// The ground of a map's picture, read when it is first used. Maps with the same picture share it.
MapGround& mapGround(int resid);

namespace MapUtil {

MapGround& getMaskData(int mapId);

// Unlike in MapGround, a point on a border belongs to the previous cell: 30 to cell 1, 31 to cell 2.
GridCell getGridByPixel(Vec2 point);
bool isGridAttainable(int mapId, GridCell cell);
bool isPixelAttainable(int mapId, Vec2 point);

// Where to put the map's picture so that the view is around the character, but ends at the map's edges.
Vec2 changeRolePositionToMapPostiton(int mapId, Vec2 role);
Vec2 mapPosition(const MapRecord& map, Vec2 role, Size view);

}
