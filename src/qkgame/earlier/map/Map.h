#pragma once
// The map that the world shows. One object lives as long as the world, and loads each new map. It draws the ground, and
// the parts in the map's row: NPCs, exits, jump points and effects, each while the camera is near it. All actors stand
// on its layers.
//     Map.cpp          layers, camera, changes of map
//     MapElements.cpp  ground tiles, NPCs, exits, effects
//     MapGrid.cpp      cells to walk on, jump points
// Points are pixels from the lower left corner of the map's grid, y upwards.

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

    std::vector<std::string> getBlockFiles() const;  // the files of the tiles in memory

    // ---- changes
    void changeMap(int mapId);  // the camera's position must be set afterwards
    void clearNpc();

    // ---- the camera. `full` updates NPCs, exits and effects at once; otherwise each call updates one of these kinds.
    void showByPlayerPositon(Vec2 player, bool full = false);
    Vec2 getMapPosition() const { return sceneLayer_->getPosition(); }  // the map's lower left corner in the window
    bool isInShowArea(Vec2 point) const;                                // on the screen, or close to it
    bool isInScreen(Vec2 point, float marginX, float marginY) const;

    // ---- its layers, from back to front
    // This layer contains the following ones, and the camera moves it.
    Layer& getSceneLayer() const { return *sceneLayer_; }
    Layer& getBackEffectLayer() const { return *backEffectLayer_; }
    Layer& getRoleLayer() const { return *roleLayer_; }
    Layer& getFrontEffectLayer() const { return *frontEffectLayer_; }
    NamePlates& getNames() const;  // in front of the effects, and behind the damage numbers

    static int zOrderAt(float y);  // in the role layer: actors lower on the screen are drawn in front
    int getPetCount() const { return countVisible("Pet"); }
    int getExtkungCount() const { return countVisible("ExtKung"); }

    void showTouchPoint(Vec2 point);  // the mark where the ground was tapped
    void setTorchLight(Vec2 point);   // moves the light around the main player
    void maskSceneEffect(bool masked);
    Call<void()> onNpcsUpdated;

    // ---- the map
    int getMapId() const { return row_->id; }
    const SceneRow& getRow() const { return *row_; }
    BattleDefine::MapType getMapType() const { return BattleDefine::MapType(row_->maptype); }
    Npc* getNpc(int npcId) const;  // null while the NPC isn't shown
    const std::map<int, Ref<Portal>>& getPortalList() const { return portals_; }

    // ---- the ground
    MapGround& getGround() const { return *ground_; }
    Size getMapSize() const;  // pixels; a cell that the map's edge cuts off doesn't count
    int getGridOffsetY() const { return ground().gridOffsetY(); }
    static GridCell getGridByPixel(Vec2 point);  // a point on a border belongs to the cell before it
    bool isPixelAttainable(Vec2 point) const;
    bool isSafeGrid(Vec2 point) const { return marksAt(point) & groundSafe; }
    bool isSwimGrid(Vec2 point) const { return marksAt(point) & groundSwim; }
    bool isSkyGrid(Vec2 point) const { return marksAt(point) & groundSky; }
    bool isHighSkyGrid(Vec2 point) const { return marksAt(point) & groundHighSky; }
    bool isInJumpCross(Vec2 point) const;  // close to an end of a jump between two areas of the ground

    // ---- places where a jump starts
    struct JumpArea {
        Vec2 at;
        float radius = 0;
        std::optional<Vec2> to;        // none: the server decides, in the maze
        std::optional<int> jumpIndex;  // the number of this jump point in the maze
        int effectId = 0;
    };
    // Adds a place to jump from, until the map changes.
    void pushConfigJumpPoint(const SceneJump& place, int jumpIndex);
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
    using BlockKey = std::pair<int, int>;  // column, row: counted from the lower left, which is 1, 1

    const SceneRow* row_ = nullptr;
    MapGround* ground_ = nullptr;
    int tilesId_ = 0;
    float blockSide_ = 0;
    int passes_ = 0;  // camera updates since the map was loaded or fully updated

    Ref<Layer> sceneLayer_, mapLayer_, backEffectLayer_, roleLayer_, frontEffectLayer_;
    Ref<NamePlates> names_;
    Ref<PictureNode> background_;
    Ref<TorchRo> torch_;
    Ref<EffectAnimation> sceneClickEffect_;
    Ref<engine::Node> debugDrawing_;
    Ref<engine::Texture> snapshot_;  // the whole map as a small picture: a placeholder for tiles that are still loading

    std::map<BlockKey, Ref<MapBlockRo>> blocks_;  // null: there is no such tile
    std::map<int, Ref<Npc>> npcs_;
    std::map<int, Ref<Portal>> portals_;
    std::map<std::string, Decoration> effects_;
    std::vector<JumpArea> jumpAreas_;
    bool effectsAreMasked_ = false;
};

}
