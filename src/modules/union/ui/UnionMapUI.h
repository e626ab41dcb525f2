#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/union/UnionInfo.h"

// The land of the war: each city with its holder's colours. The war's page shows it over a painting of its own, with a
// chest over each city that has an award, and a tap opens the city's card. Among the maps it brings the painting along,
// and a tap sends the player there.
class UnionMapUI : public Panel {
public:
    using Panel::Panel;
    static constexpr const char* layout = "union/UnionMapUISkin";
    static constexpr Size size{1056, 648};  // its layout stands in the screen's lower left corner
    void addMap();                          // the painting, and where the player is: for the maps' window
    void onShow();

private:
    void build() override;
    void initLayout() override {}  // its host places it
    void refreshMap();
    void showCity(const GvgCity& city);
    void showAward(Control& city, bool isDue);
    Control* placeOf(int sceneId);
    void onCity(int sceneId);

    Child<Control> unionMap{this, "unionMap"}, flat{this, "flat"};
    Child<DisplayObject> selfPos{this, "unionMap/selfPos"};
    Child<Label> lblArea{this, "flat/lblArea"}, lblTips{this, "aside/lblTips"};
    Child<Control> mapBg{this, "mapBg"}, aside{this, "aside"};  // only among the maps; who holds a city, in words
    bool isAmongMaps_ = false;
};
