/*
 * Covers the visible part of a map with tiles, held in a grid with one place per column and row.
 * setMapPos() fills the screen at once and notes a wider window around it; update() then adds the
 * rest of that window frame by frame. Once a second, update() also counts down the tiles outside
 * the window and drops those whose time is up. Columns and rows count from 1 at the lower left.
 */
#include "qkgame/view/map/MapView.h"

#include "config/SceneRow.h"
#include "core/Platform.h"
#include "core/ResourceLoader.h"
#include "core/base/EventDispatcher.h"
#include "core/base/Stage.h"
#include "core/game/MapUtil.h"
#include "core/managers/ExtPacks.h"
#include "platform/engine/Files.h"
#include "platform/formats/Paths.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/view/map/MapBlockRo.h"

static constexpr int backgroundZ = 1, blockZ = 2, torchZ = 8000;
static constexpr float RemoveUnusedMapTime = 1;  // seconds between checks
static constexpr float loadAhead = 200;          // pixels beyond the view, so that nobody sees a tile arrive
// Tiles loaded ahead per frame: a whole column at once would make a ride stutter.
static constexpr int newTilesPerFrame = 1;

static const SceneRow& sceneOf(int sceneId) {
    const SceneRow* scene = conf::scene().find(sceneId);
    if (!scene) fail("map config is nil!-->" + std::to_string(sceneId));
    return *scene;
}

// The initializers build on each other: the record gives the side of a tile, the side gives the
// columns and rows, and these size the grid. The members must therefore stay declared in this
// order. Rounding up gives a partly covered edge its own column or row.
MapView::MapView(int sceneId, Vec2 enterPos)
    : scene_(sceneOf(sceneId)), map_(ResManager::getMapConfigData(scene_.resid)),
      tilesId_(scene_.mapBlockId > 0 ? scene_.mapBlockId : scene_.resid),
      blockSide_(MapConsts::BlockWidth * map_.tileScale), columns_(int(std::ceil(float(map_.width) / blockSide_))),
      rows_(int(std::ceil(float(map_.height) / blockSide_))), places_(std::size_t(columns_ * rows_)) {
    getNode()->setName("map");
    getNode()->setZOrder(RenderObjectConsts::SceneZOrders::Map);
    snapshot_ = ResourceLoader::loadImageSync(paths::mapPicture(tilesId_));
    if (scene_.mapbg > 0) addBackground(paths::mapBackground(tilesId_));
    torch_ = make<TorchRo>(scene_.torch_light_alpha.value_or(255));
    torch_->setParent(getNode(), torchZ);
    // Needs the torch, the background and the small picture, so it comes after all of them.
    setMapPos(MapUtil::changeRolePositionToMapPostiton(sceneId, enterPos), enterPos);

    if (!ResManager::checkIsUseReplaceRes(scene_.ext)) return;
    eventBus().listen<Event::ExtReady>(scope_, [this](const Event::ExtReady& ready) {
        if (ready.ext == scene_.ext) extDownloadCallback();
    });
}

void MapView::onClear() {
    // Keeps the grid's size, so that getBlock() still finds valid, empty places afterwards.
    places_.assign(places_.size(), {});
    snapshot_ = nullptr;
    torch_->destroy();
    BaseRo::onClear();
}

void MapView::setMapPos(Vec2 mapPos, std::optional<Vec2> role) {
    if (dead()) return;
    mapPos_ = mapPos;
    // Without a role, the light goes to the lower left corner of the view.
    torch_->setPosition(role.value_or(-mapPos));
    if (background_) setMapBgPos(mapPos);
    Window wanted = windowAt(mapPos, loadAhead);
    if (wanted != held_) isFilled_ = false;
    held_ = wanted;
    // The limit equals the whole grid, so it never holds back a tile that is in view. The margin
    // is left to update().
    if (!isFilled_) fill(windowAt(mapPos, 0), columns_ * rows_);  // what is on the screen, at once
}

MapView::Window MapView::windowAt(Vec2 mapPos, float margin) const {
    // From screen pixels to map pixels, since the world is drawn scaled.
    Vec2 view = Vec2{stage().width(), stage().height()} / MapConsts::EntireScale;
    ResManager::MapBlock first = getBlockByPixel(-mapPos - Vec2{margin, margin});
    ResManager::MapBlock last = getBlockByPixel(-mapPos + view + Vec2{margin, margin});
    return {first.column, first.row, last.column, last.row};
}

// False: more than `maxNew` tiles are missing.
bool MapView::fill(const Window& window, int maxNew) {
    bool isWhole = true;
    for (int row = window.bottom; row <= window.top; ++row) {
        for (int column = window.left; column <= window.right; ++column) {
            Place& place = places_[indexOf(column, row)];
            // Renewed for tiles that are already there too, so the countdown starts in full when
            // they leave the window.
            place.remainTime = MapConsts::BlockRemainTime;
            if (place.block || place.hasNoTile) continue;
            if (maxNew-- > 0) createBlock(column, row);
            else isWhole = false;
        }
    }
    return isWhole;
}

void MapView::createBlock(int column, int row) {
    Place& place = places_[indexOf(column, row)];
    std::string file = paths::mapTile(tilesId_, column, row);
    // While the pack is missing, the tile is made without a file and shows only the small picture;
    // extDownloadCallback() replaces it later.
    if (ResManager::checkIsUseReplaceRes(scene_.ext)) file.clear();
    place.hasNoTile = !file.empty() && !files().exists(file);  // the far background shows instead
    if (place.hasNoTile) return;

    float width = blockSide_ * float(snapshot_->width()) / float(map_.width);
    float height = blockSide_ * float(snapshot_->height()) / float(map_.height);
    // Rows count upwards but the texture is measured from the top: with 5 rows, row 5 starts at 0
    // and row 1 at 4 heights.
    Rect piece{float(column - 1) * width, float(rows_ - row) * height, width, height};
    place.block = make<MapBlockRo>(file, blockSide_, snapshot_, piece);
    place.block->setPosition(getCenterPixelByBlock({column, row}) - Vec2{blockSide_, blockSide_} / 2);
    place.block->setParent(getNode(), blockZ);
}

void MapView::update(float seconds) {
    if (!isFilled_) isFilled_ = fill(held_, newTilesPerFrame);
    sinceSweep_ += seconds;
    if (sinceSweep_ <= RemoveUnusedMapTime) return;
    // Subtracting instead of resetting carries the rest over: 1.02 seconds leave 0.02 for the next
    // check.
    sinceSweep_ -= RemoveUnusedMapTime;
    for (int row = 1; row <= rows_; ++row) {
        for (int column = 1; column <= columns_; ++column) {
            Place& place = places_[indexOf(column, row)];
            if (!place.block || held_.holds(column, row)) continue;
            place.remainTime -= RemoveUnusedMapTime;
            if (place.remainTime <= 0) place.block = nullptr;
        }
    }
}

// The grid is emptied so that each tile is made anew, now with its file. The empty window differs
// from the one that setMapPos() computes, which forces a refill. Passing the torch's position
// keeps the light where it is.
void MapView::extDownloadCallback() {
    places_.assign(places_.size(), {});
    held_ = {};
    isFilled_ = true;
    setMapPos(mapPos_, torch_->getPosition());
}

Vec2 MapView::getCenterPixelByBlock(ResManager::MapBlock block) const {
    return {(float(block.column) - 0.5f) * blockSide_,
            (float(block.row) - 0.5f) * blockSide_ - ResManager::getBlockOffsetY(map_)};
}

MapBlockRo* MapView::getBlock(ResManager::MapBlock block) const {
    bool onMap = Window{1, 1, columns_, rows_}.holds(block.column, block.row);
    return onMap ? places_[indexOf(block.column, block.row)].block.get() : nullptr;
}

void MapView::addBackground(const std::string& file) {
    background_ = make<PictureNode>();
    background_->picture.show(ResourceLoader::loadImageSync(file));
    background_->setContentSize(background_->picture.size());
    background_->setAnchorPoint(0, 0);
    // The larger ratio, so that the background covers the stage in both directions.
    background_->setScale(
        std::max(stage().width() / Stage::designSize.width, stage().height() / Stage::designSize.height));
    getNode()->addNode(background_, backgroundZ);
}

// The background slides in proportion to the view's position, until its far edge reaches the screen's edge.
void MapView::setMapBgPos(Vec2 mapPos) {
    Size size = background_->getContentSize();
    // With a scaled length of 1000, a view of 800 and a map of 2000, position -200 gives -100,
    // while -500 would give -250 and stops at -200.
    auto slid = [](float at, int mapLength, float length, float view) {
        length *= MapConsts::EntireScale;
        return std::max(-std::abs(at / float(mapLength)) * length, view - length);
    };
    Vec2 onScreen{slid(mapPos.x, map_.width, size.width, Stage::designSize.width),
                  slid(mapPos.y, map_.height, size.height, Stage::designSize.height)};
    // The background is a child of the moving map, so the map's own offset is taken off again.
    background_->setPosition(onScreen - mapPos);
}
