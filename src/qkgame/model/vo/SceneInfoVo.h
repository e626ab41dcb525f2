#pragma once
// The record of the map that the main player is on. Points are pixels from the lower left corner of its grid; cells
// count from 1.

#include "config/SceneRow.h"
#include "core/game/MapConsts.h"
#include "core/game/MapGround.h"

class SceneInfoVo {
public:
    explicit SceneInfoVo(const SceneRow& scene);

    int getSceneId() const { return scene_.id; }
    const SceneRow& getSceneConfig() const { return scene_; }
    BattleDefine::MapType getMapType() const { return BattleDefine::MapType(scene_.maptype); }

    Vec2 getEnterPos() const { return enterPos_; }
    void setEnterPos(Vec2 at) { enterPos_ = at; }

    const MapRecord& getMapConfig() const { return ground_.map(); }
    MapGround& getMapFindpathData() const { return ground_; }
    int getGridOffsetY() const { return ground_.gridOffsetY(); }  // the picture reaches this far below the grid
    GridCell getGridByPixel(Vec2 point) const { return ground_.getGridByPixel(point); }

    // The terrain at a point: a sum of GroundMark. 0 outside the map.
    int getGridMaskData(Vec2 point) const { return ground_.getGridMaskData(getGridByPixel(point)); }
    bool isSafeGrid(Vec2 point) const { return getGridMaskData(point) & groundSafe; }
    bool isSwimGrid(Vec2 point) const { return getGridMaskData(point) & groundSwim; }
    bool isShoalGrid(Vec2 point) const { return getGridMaskData(point) & groundShoal; }

private:
    const SceneRow& scene_;
    MapGround& ground_;
    Vec2 enterPos_;
};

// How many other players, and their companions of each kind, are drawn at once. The counts start anew on each map.
// A limit that the map's row doesn't give stays as on the previous map. MAX_SKILL_EFFECT_NUM limits nothing.
struct DrawLimits {
    int MAX_PLAYER_NUM = 20, MAX_PET_NUM = 3, MAX_EXTKUNG_NUM = 3, MAX_SKILL_EFFECT_NUM = 20;
    int CUR_PLAYER_NUM = 0, CUR_PET_NUM = 0, CUR_EXTKUNG_NUM = 0;

    void enter(const SceneRow& scene);
};
DrawLimits& drawLimits();
