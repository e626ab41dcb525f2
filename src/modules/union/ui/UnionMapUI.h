#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/union/UnionInfo.h"

// The map of the factions' war, each city in its owner's colour. A tap on a city shows its award; in the map window, it
// sends the player there.
class UnionMapUI : public Panel {
public:
    using Panel::Panel;
    static constexpr const char* layout = "union/UnionMapUISkin";
    static constexpr Size size{1056, 648};  // the layout is larger: the map is in its lower left corner
    void addMap();                          // for the map window: adds the background and the player's position
    void onShow();

private:
    void build() override;
    void initLayout() override {}  // placed by its parent
    void refreshMap();
    void showCity(const GvgCity& city);
    void showAward(Control& city, bool isDue);
    Control* cityNode(int sceneId);
    void onCity(int sceneId);

    Child<Control> unionMap{this, "unionMap"}, flat{this, "flat"};
    Child<DisplayObject> selfPos{this, "unionMap/selfPos"};
    Child<Label> lblArea{this, "flat/lblArea"}, lblTips{this, "aside/lblTips"};
    // Only in the map window. `aside` explains the owners' colours.
    Child<Control> mapBg{this, "mapBg"}, aside{this, "aside"};
    bool isInMapWindow_ = false;
};
