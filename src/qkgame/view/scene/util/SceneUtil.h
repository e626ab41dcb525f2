#pragma once
// Points are pixels of the map, from its lower left corner.

#include "platform/base/Geometry.h"
#include "platform/zr/AStar2.h"

#include <optional>

class SceneInfoVo;

namespace SceneUtil {

// The point that belongs in the middle of the screen: above the player's head. Near the map's edge it is elsewhere.
Vec2 getSceneCenterByMainPlayerPos(Vec2 player);
// The position of the map's picture on the screen. Nothing beyond the map's edges comes into view.
Vec2 changeRolePositionToMapPostiton(const SceneInfoVo& map, Vec2 player);

Vec2 keepShakeOnMap(Vec2 layerPos, Vec2 shake);

GridCell getGridByPixel(Vec2 point);  // a point on a border belongs to the left or lower cell
bool isPixelAttainable(Vec2 point);   // false without a map
Size getMapSize();
Vec2 keepOffTheEdge(Vec2 at);  // moves the point at least 30 pixels away from the edge

}
