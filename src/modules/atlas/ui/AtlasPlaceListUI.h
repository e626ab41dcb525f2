#pragma once

#include "core/managers/UIManager.h"
#include "core/ui/Helpers.h"
#include "modules/atlas/AtlasDefine.h"

// A list of a tab's places. Tapping one selects a card from there.
class AtlasPlaceListUI : public Panel {
public:
    using Panel::Panel;
    void onShow(ATLAS_TAB tab);
    unsigned uiEffect() override { return kTransparent | kTouch2Close | kScaleIn | kScaleOut | kGray; }

private:
    Child<ListView> tbList{this, "tbList"};
};

SCREEN(AtlasPlaceListUI, ATLAS_TAB);
