#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/union/UnionInfo.h"

// The land of the war, each city in its owner's colour. A tap on a city opens its card, or in the window of maps sends
// the player there.
class UnionMapUI : public Panel {
public:
    using Panel::Panel;
    static constexpr const char* layout = "union/UnionMapUISkin";
    static constexpr Size size{1056, 648};  // the layout is larger: the map is in its lower left corner
    void addMap();                          // for the window of maps: adds the background and the player's position
    void onShow();

private:
    void build() override;
    void initLayout() override {}  // placed by its parent
    void refreshMap();
    void showCity(const GvgCity& city);
    void showAward(Control& city, bool isDue);
    Control* placeOf(int sceneId);
    void onCity(int sceneId);

    Child<Control> unionMap{this, "unionMap"}, flat{this, "flat"};
    Child<DisplayObject> selfPos{this, "unionMap/selfPos"};
    Child<Label> lblArea{this, "flat/lblArea"}, lblTips{this, "aside/lblTips"};
    // These are only in the window of maps. `aside` explains the owners' colours.
    Child<Control> mapBg{this, "mapBg"}, aside{this, "aside"};
    bool isAmongMaps_ = false;
};
