/*
 * Declares the radar piece of the HUD and the conversion from map to radar coordinates that its
 * layers share. The layers fixed, reported and teammates are separate containers, so each can be
 * emptied without touching the others. refresh rebuilds the radar just as a map change does.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/miniMap/MiniMapInterface.h"

// The small map at the upper right. A tap opens the large map. A tap on the map's name slides the small map out of the
// window or back.
class RadarMap : public HudPiece {
public:
    void build() override;
    void refresh() override { changeMap(); }

private:
    void changeMap();
    void fitPlate(float mapHeight);
    // With factor_ 0.05 and offset_ {0, 50}, the map point {1000, 400} lands on {50, 70}.
    Vec2 onRadar(Vec2 onMap) const { return onMap * factor_ + offset_; }
    void addMarker(Control& layer, const std::string& picture, float side, Vec2 at);
    void showReportedMonsters(const Event::UpdateDynamicMonster& report);
    void showTeammates();
    void refreshPosition();
    void setShow(bool show);

    Child<Control> mapcontent{this, "topright/radarmap/mapcontent"},
        mapcont{this, "topright/radarmap/mapcontent/mapcont"};
    Child<DisplayObject> plate{this, "topright/radarmap/mapcontent/plate"};
    Child<Control> fixed{this, "topright/radarmap/mapcontent/mapcont/fixed"};
    Child<Control> reported{this, "topright/radarmap/mapcontent/mapcont/reported"};
    Child<Control> teammates{this, "topright/radarmap/mapcontent/mapcont/teammates"};
    Child<Image> myposflag{this, "topright/radarmap/mapcontent/mapcont/myposflag"};
    Child<Label> position{this, "topright/radarmap/mapcontent/position"};
    Child<Control> mapnamebg{this, "topright/radarmap/mapnamebg"};
    Child<Label> mapnamelabel{this, "topright/radarmap/mapnamebg/mapnamelabel"};
    Child<Button> hideradar{this, "topright/radarmap/hideradar"}, showradar{this, "topright/radarmap/showradar"};

    // Set by changeMap. While it is 0, every map point falls on offset_.
    float factor_ = 0;
    Vec2 offset_;
    // isShow_ is the state the radar is in or sliding to; isSliding_ blocks another change until
    // the slide ends.
    bool isShow_ = true, isSliding_ = false;
};
