#pragma once
// The record of the map that the main player is on: its row, its ground, and where he came in. Points are pixels from
// the lower left corner of its grid; cells count from 1.

#include "config/SceneRow.h"
#include "core/game/MapConsts.h"
#include "core/game/MapGround.h"

class SceneInfoVo {
public:
    explicit SceneInfoVo(const SceneRow& scene);

    int getSceneId() const { return scene_.id; }
    const SceneRow& getSceneConfig() const { return scene_; }
    BattleDefine::MapType getMapType() const { return BattleDefine::MapType(scene_.maptype); }
    int getMapId() const { return scene_.resid; }  // its picture and ground
    int getMapResId() const {
        return scene_.mapBlockId > 0 ? scene_.mapBlockId : scene_.resid;
    }  // whose tiles are drawn
    bool checkIsMapResExit() const;  // false: its extension pack is still missing
    double getAutoMaxTime() const;   // seconds of idling after which the player plays by himself

    Vec2 getEnterPos() const { return enterPos_; }
    void setEnterPos(Vec2 at) { enterPos_ = at; }

    const MapRecord& getMapConfig() const { return ground_.map(); }
    MapGround& getMapFindpathData() const { return ground_; }
    int getGridOffsetY() const { return ground_.gridOffsetY(); }  // the picture reaches so far below the grid
    GridCell getGridByPixel(Vec2 point) const { return ground_.getGridByPixel(point); }
    Vec2 getPixelByGrid(GridCell cell) const { return ground_.getPixelByGrid(cell); }
    int getGridRangeByPixelRange(float pixels) const { return ground_.getGridRangeByPixelRange(pixels); }
    int getGridGroup(GridCell cell) const { return ground_.getGridGroup(cell); }  // 0: nobody stands there

    // The ground at a point. Outside the map there are no marks, and nobody can stand.
    bool isPixelAttainable(Vec2 point) const { return ground_.isPixelAttainable(point); }
    int getGridMaskData(Vec2 point) const { return ground_.getGridMaskData(getGridByPixel(point)); }  // GroundMarks
    bool getIsTranslucence(Vec2 point) const { return getGridMaskData(point) & groundHidden; }
    bool isSafeGrid(Vec2 point) const { return getGridMaskData(point) & groundSafe; }
    bool isSwimGrid(Vec2 point) const { return getGridMaskData(point) & groundSwim; }
    bool isShoalGrid(Vec2 point) const { return getGridMaskData(point) & groundShoal; }
    bool isSkyGrid(Vec2 point) const { return getGridMaskData(point) & groundSky; }
    bool isHighSkyGrid(Vec2 point) const { return getGridMaskData(point) & groundHighSky; }

private:
    const SceneRow& scene_;
    MapGround& ground_;
    Vec2 enterPos_;
};

// How many other players, and how many of their companions, are drawn at once. Each map starts counting anew; a cap
// that its row doesn't give stays as the last map left it.
struct DrawLimits {
    int MAX_PLAYER_NUM = 20, MAX_PET_NUM = 3, MAX_EXTKUNG_NUM = 3, MAX_SKILL_EFFECT_NUM = 20;
    int CUR_PLAYER_NUM = 0, CUR_PET_NUM = 0, CUR_EXTKUNG_NUM = 0;

    void enter(const SceneRow& scene);
};
DrawLimits& drawLimits();
