/*
 * Loads the ground of a map on first use, answers questions about its cells by map id, and
 * computes where the map's picture goes on the screen. A map id leads through the scene table to a
 * resid, under which the ground is kept for later calls. The cells here are counted with the fixed
 * GRID_LENGTH, which is why a ground with other cells is refused on loading.
 */
#include "core/game/MapUtil.h"

#include "config/SceneRow.h"
#include "core/Kept.h"
#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/game/MapConsts.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"
#include "platform/formats/Paths.h"

// Each ground is held by pointer and stays at its address when others are added, so references
// given out by mapGround() remain good as long as the entry exists.
struct MapGrounds {
    std::map<int, std::unique_ptr<MapGround>> read;
};

MapGround& mapGround(int resid) {
    auto& read = kept<MapGrounds>().read;
    // If loading throws, the entry stays null and the next call tries again.
    std::unique_ptr<MapGround>& ground = read[resid];
    if (!ground) {
        std::string path = paths::mapGround(resid);
        auto map = unpacked<MapRecord>(files().read(path), path);
        bool usual = map.cellWidth == BattleDefine::GRID_LENGTH && map.cellHeight == BattleDefine::GRID_LENGTH;
        require(usual, path + ": cells of another size than the server and MapUtil count with");
        // Two negative sizes would have a positive product, hence the separate tests. The product
        // is formed in 64 bits because sizes from a damaged file could overflow an int.
        bool fits = map.columns >= 0 && map.rows >= 0 && std::int64_t(map.columns) * map.rows == std::ssize(map.ground);
        require(fits, path + ": damaged: its grid doesn't fit its size");
        ground = std::make_unique<MapGround>(std::move(map));
    }
    return *ground;
}

namespace MapUtil {

MapGround& getMaskData(int mapId) { return mapGround(conf::scene().at(mapId).resid); }

static GridCell gridCell(Vec2 point, int width, int height) {
    auto cell = [](float at, int size) {
        // Rounding up puts a border into the cell before it. Exactly 0 would give cell 0, which
        // doesn't exist, and is moved to cell 1.
        int number = int(std::ceil(at / float(size)));
        return number == 0 ? 1 : number;
    };
    return {cell(point.x, width), cell(point.y, height)};
}

GridCell getGridByPixel(Vec2 point) { return gridCell(point, BattleDefine::GRID_LENGTH, BattleDefine::GRID_LENGTH); }

bool isGridAttainable(int mapId, GridCell cell) { return getMaskData(mapId).paths().isValid(cell.x, cell.y); }
bool isPixelAttainable(int mapId, Vec2 point) { return isGridAttainable(mapId, getGridByPixel(point)); }

Vec2 changeRolePositionToMapPostiton(int mapId, Vec2 role) {
    Size window = stage().winSize();
    float scale = BattleDefine::MAP_ENTIRETY_SCALE;
    return mapPosition(getMaskData(mapId).map(), role, {window.width / scale, window.height / scale});
}

Vec2 mapPosition(const MapRecord& map, Vec2 role, Size view) {
    // Keeps the picture's edge from entering the view: the place is at most 0 and at least the
    // view less the map's whole cells. If the map is smaller than the view, the lower limit is
    // positive and wins, as max() is applied last: 1280 - 900 = 380.
    auto place = [](float wanted, float view, int length, int cell) {
        return std::max(std::min(wanted, 0.0f), view - float(length / cell * cell));
    };
    // Half the view less the character's position puts him in the middle. The vertical offset is
    // added before the limits apply, so it can't push the picture past its edges.
    float x = view.width / 2 - role.x, y = view.height / 2 - role.y + BattleDefine::MAP_CAMER_OFFSETY;
    return {place(x, view.width, map.width, map.cellWidth), place(y, view.height, map.height, map.cellHeight)};
}

}
