#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"

namespace Event {
struct MapChange;
}

// The icons at the upper right. An arrow slides them out of the window and back. In most dungeons and battles they
// slide out automatically, and one icon stays as a reminder. When the radar hides, they move into its place.
class RightIconArea : public HudPiece {
public:
    void build() override;
    void refresh() override;
    void onHide() override;

    void setCollapsed(bool collapsed, float seconds = 0);
    bool isRadarShown() const { return isRadarShown_; }

private:
    void onMapChange(const Event::MapChange& change);
    void updateRightBtnsState();
    void radarHideCallback(const Event::RadarMapShow& radar);  // the radar hides or appears
    void showIconTips();

    Child<Control> activity{this, "topright/activity"}, activity2{this, "topright/activity2"};
    Child<Control> timetable{this, "topright/timetable"};
    Child<Button> showpreshow{this, "topright/showpreshow"};
    Child<DisplayObject> imgarrowleft{this, "topright/showpreshow/imgarrowleft"};
    Child<DisplayObject> imgarrowright{this, "topright/showpreshow/imgarrowright"};
    bool isCollapsed_ = false;  // the icons are out of the window
    bool isRadarShown_ = true, showsIconTips_ = false, hasShown_ = false;
};
