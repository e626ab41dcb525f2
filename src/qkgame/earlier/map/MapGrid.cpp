/*
 * Answers questions about points given in map pixels: the cell they lie in, whether it can be
 * entered, and whether a jump is near. Jump links come from the ground data, while jump areas are
 * added at run time.
 */
#include "core/game/MapUtil.h"
#include "core/utils/Math.h"
#include "qkgame/earlier/map/Map.h"

using BattleDefine::GRID_LENGTH;

namespace earlier {

Size Map::getMapSize() const {
    const MapRecord& map = ground().map();
    // Whole-number division cuts off an incomplete last cell: 1000 pixels with cells of 30 give 33
    // cells, so 990.
    return {float(map.width / map.cellWidth * map.cellWidth), float(map.height / map.cellHeight * map.cellHeight)};
}

GridCell Map::getGridByPixel(Vec2 point) { return MapUtil::getGridByPixel(point); }

bool Map::isPixelAttainable(Vec2 point) const { return MapUtil::isGridAttainable(getMapId(), getGridByPixel(point)); }

bool Map::isInJumpCross(Vec2 point) const {
    const float closeBy = float(ground().map().cellWidth + 40);
    for (int group = 1; group <= ground().maxGroup(); ++group) {
        auto startsNear = [&](const JumpLink& jump) { return Math::distance(jump.from, point) < closeBy; };
        if (std::ranges::any_of(ground().jumpsOf(group), startsNear)) return true;  // each jump leads both ways
    }
    return false;
}

void Map::pushConfigJumpPoint(const SceneJump& place, int jumpIndex) {
    jumpAreas_.push_back({.at = {place.posx, place.posy},
                          .radius = float(place.radius * GRID_LENGTH),
                          .jumpIndex = jumpIndex,
                          .effectId = place.cid});
    // Shows the new area's effect at once if it is in view.
    showSceneEffect();
}

const Map::JumpArea* Map::getConfigJumpPoint(Vec2 point, float extraRadius) const {
    // The edge itself is outside, and where areas overlap the one added first wins.
    return findIf(jumpAreas_,
                  [&](const JumpArea& area) { return Math::distance(area.at, point) < area.radius + extraRadius; });
}

}
