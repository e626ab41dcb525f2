#pragma once
// The ground of one map. Its tiles are loaded around the view as the player moves, and released some time after they
// have left it. Where a map has no tile, its far background shows.

#include "platform/base/Scope.h"
#include "platform/engine/Texture.h"
#include "qkgame/ResManager.h"
#include "qkgame/view/render/BaseRo.h"

class MapBlockRo;
class PictureNode;
class TorchRo;
struct SceneRow;

class MapView : public BaseRo {
public:
    MapView(int sceneId, Vec2 enterPos);

    // `mapPos` is the offset of the world's layer on the screen; `role` is the player's position on the map.
    void setMapPos(Vec2 mapPos, std::optional<Vec2> role = {});
    void update(float seconds);

    ResManager::MapBlock getBlockByPixel(Vec2 pixel) const { return ResManager::getBlockByPixel(map_, pixel); }
    Vec2 getCenterPixelByBlock(ResManager::MapBlock block) const;
    MapBlockRo* getBlock(ResManager::MapBlock block) const;

protected:
    void onClear() override;

private:
    // Columns and rows, both ends included.
    struct Window {
        int left = 1, bottom = 1, right = 0, top = 0;
        bool operator==(const Window&) const = default;
        bool holds(int column, int row) const {
            return column >= left && column <= right && row >= bottom && row <= top;
        }
    };
    struct Place {
        Ref<MapBlockRo> block;
        bool hasNoTile = false;
        float remainTime = 0;  // seconds until the tile is released, once it is out of sight
    };
    Window windowAt(Vec2 mapPos, float margin) const;
    bool fill(const Window& window, int maxNew);
    void createBlock(int column, int row);
    std::size_t indexOf(int column, int row) const { return std::size_t((row - 1) * columns_ + column - 1); }
    void addBackground(const std::string& file);
    void setMapBgPos(Vec2 mapPos);
    void extDownloadCallback();

    const SceneRow& scene_;
    const MapRecord& map_;
    const int tilesId_;  // the map whose tiles are drawn
    const float blockSide_;
    const int columns_, rows_;
    Ref<engine::Texture> snapshot_;
    Ref<PictureNode> background_;
    Ref<TorchRo> torch_;
    std::vector<Place> places_;
    Window held_;
    bool isFilled_ = true;  // all tiles of held_ are loaded
    Vec2 mapPos_;
    float sinceSweep_ = 0;
};
