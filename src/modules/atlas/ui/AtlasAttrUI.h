#pragma once

#include "core/managers/UIManager.h"
#include "core/ui/Helpers.h"

// The progress of the atlas, and the sum of all cards' attributes.
class AtlasAttrUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return kTransparent | kTouch2Close | kScaleIn | kScaleOut | kGray; }

private:
    void refresh();

    Child<Label> lblTitle{this, "lblTitle"}, lblHadInfo{this, "lblHadInfo"}, lblFinishedInfo{this, "lblFinishedInfo"};
    Child<ListView> tbList{this, "tbList"};
};

SCREEN(AtlasAttrUI);
