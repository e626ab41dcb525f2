#pragma once
// The map that the earlier world shows. One object does for the world's whole life; a change of map loads it anew. It
// draws the ground, and what its row names: folk, exits, jump points and effects, each while the camera is near it. All
// others stand on its layers. It also answers what the ground is like.
//     Map.cpp          layers, camera, changes of map
//     MapElements.cpp  ground tiles, folk, exits, effects
//     MapGrid.cpp      the ground
// Points are pixels from the lower left corner of its grid, y upwards.

#include "config/SceneRow.h"
#include "core/base/Layer.h"
#include "core/game/MapConsts.h"
#include "core/game/MapGround.h"
#include "platform/engine/Texture.h"
#include "qkgame/define/LabelDefine.h"

#include <map>

class EffectAnimation;
class EffectAnimationRo;
class MapBlockRo;
class NamePlates;
class PictureNode;
class TorchRo;

namespace earlier {

class Npc;
class Portal;

class Map : public Control {
public:
    explicit Map(int mapId);
    std::string_view uiType() const override { return "Map"; }

    std::vector<std::string> getBlockFiles() const;  // of the tiles that it holds

    // ---- changes
    void changeMap(int mapId);  // the camera has to be placed anew
    void clearNpc();

    // ---- the camera. `full` looks after all kinds of things at once; else each call does so for one kind.
    void showByPlayerPositon(Vec2 player, bool full = false);
    Vec2 getMapPosition() const { return sceneLayer_->getPosition(); }  // of its lower left corner in the window
    bool isInShowArea(Vec2 point) const;                                // on the screen, or just beside it
    bool isInScreen(Vec2 point, float marginX, float marginY) const;

    // ---- its layers, from the back
    Layer& getSceneLayer() const { return *sceneLayer_; }  // the camera moves it, with all that follow
    Layer& getBackEffectLayer() const { return *backEffectLayer_; }
    Layer& getRoleLayer() const { return *roleLayer_; }
    Layer& getFrontEffectLayer() const { return *frontEffectLayer_; }
    NamePlates& getNames() const;  // before the lights, and behind the numbers of hits

    static int zOrderAt(float y);  // in the role layer: who stands lower is drawn in front
    int getPetCount() const { return countVisible("Pet"); }
    int getExtkungCount() const { return countVisible("ExtKung"); }

    void showTouchPoint(Vec2 point);  // the mark where the ground was tapped
    void setTorchLight(Vec2 point);   // moves the light around the main player
    void maskSceneEffect(bool masked);
    Call<void()> onNpcPass;  // the camera has looked after the folk

    // ---- what it is
    int getMapId() const { return row_->id; }
    const SceneRow& getRow() const { return *row_; }
    BattleDefine::MapType getMapType() const { return BattleDefine::MapType(row_->maptype); }
    Npc* getNpc(int npcId) const;  // null while he isn't shown
    const std::map<int, Ref<Portal>>& getPortalList() const { return portals_; }

    // ---- the ground
    MapGround& getGround() const { return *ground_; }
    Size getMapSize() const;  // of whole cells
    int getGridOffsetY() const { return ground().gridOffsetY(); }
    static GridCell getGridByPixel(Vec2 point);  // a point on a border belongs to the cell before it
    bool isPixelAttainable(Vec2 point) const;
    bool isSafeGrid(Vec2 point) const { return marksAt(point) & groundSafe; }
    bool isSwimGrid(Vec2 point) const { return marksAt(point) & groundSwim; }
    bool isSkyGrid(Vec2 point) const { return marksAt(point) & groundSky; }
    bool isHighSkyGrid(Vec2 point) const { return marksAt(point) & groundHighSky; }

    // ---- places from which one jumps
    struct JumpArea {
        Vec2 at;
        float radius = 0;
        std::optional<Vec2> to;        // none: the maze's server knows
        std::optional<int> jumpIndex;  // of the maze
        int effectId = 0;
    };
    void pushConfigJumpPoint(const SceneJump& place, int jumpIndex);  // until the map changes
    const JumpArea* getConfigJumpPoint(Vec2 point, float extraRadius = 0) const;

protected:
    void init() override;
    void onClear() override;

private:
    MapGround& ground() const { return *ground_; }
    int marksAt(Vec2 point) const { return ground().getGridMaskData(getGridByPixel(point)); }
    Vec2 placeOf(float posx, float posy) const { return {posx, posy - float(getGridOffsetY())}; }
    int countVisible(std::string_view kind) const;

    // Map.cpp
    Ref<Layer> addLayer(const char* name);
    void load(int mapId);
    void fitLayers();
    void updateMap(Vec2 mapPos);
    void addBackground();
    void showSceneBg(Vec2 mapPos);
    void lightTorch();
    void clearEffects();
    void drawDebug();
    void drawBlockKey(engine::Node& block, int column, int row) const;

    // MapElements.cpp
    void clearMapElement();
    void extDownloadCallback();
    void showMapBlock();
    void addBlock(int column, int row);
    void showNpc();
    void showPortal();
    void showSceneEffect();
    void showEffect(const std::string& key, int effectId, int layer, Vec2 at, bool maskable);

    struct Decoration {
        Ref<EffectAnimationRo> effect;
        bool maskable = false;
    };
    using BlockKey = std::pair<int, int>;  // column, row: from the lower left, which is 1, 1

    const SceneRow* row_ = nullptr;
    MapGround* ground_ = nullptr;
    int resId_ = 0;
    float blockSide_ = 0;
    int passes_ = 0;  // of the camera, since the map was loaded or all was looked after

    Ref<Layer> sceneLayer_, mapLayer_, backEffectLayer_, roleLayer_, frontEffectLayer_;
    Ref<NamePlates> names_;
    Ref<PictureNode> background_;
    Ref<TorchRo> torch_;
    Ref<EffectAnimation> sceneClickEffect_;
    Ref<engine::Node> debugDrawing_;
    Ref<engine::Texture> snapshot_;  // the whole map, small: stands in for tiles that are still loading

    std::map<BlockKey, Ref<MapBlockRo>> blocks_;  // null: there is no such tile
    std::map<int, Ref<Npc>> npcs_;
    std::map<int, Ref<Portal>> portals_;
    std::map<std::string, Decoration> effects_;
    std::vector<JumpArea> jumpAreas_;
    bool effectsAreMasked_ = false;
};

}
