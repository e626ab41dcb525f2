#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/gallery/Gallery.h"

class GalleryUI : public Panel {
public:
    using Panel::Panel;
    void onShow() {}
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onReady() override;
    void clicked(const std::string& what);

    Child<Button> btnGold{this, "btnGold"}, btnJade{this, "btnJade"}, btnRed{this, "btnRed"}, btnPlain{this, "btnPlain"};
    Child<Button> btnClose{this, "btnClose"};
    Child<RadioButtonGroup> tabs{this, "tabs"};
    Child<Label> count{this, "count"}, hpText{this, "hpText"}, bigNumber{this, "bigNumber"};
    Child<Progress> hp{this, "hp"}, mp{this, "mp"};
    Child<Control> clip{this, "clip"};
    Child<Label> marquee{this, "clip/marquee"};

    int clicks_ = 0;
};
