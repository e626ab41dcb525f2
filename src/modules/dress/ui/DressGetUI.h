#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/dress/Dress.h"
#include "qkgame/view/FigurePortrait.h"

// Presents a new costume or title on the player's figure. A tap anywhere closes it and puts the costume on.
class DressGetUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const DressGet& info);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_SNAPSHOT; }

private:
    void build() override;
    void initLayout() override;
    void onHide() override;
    void updateFigure(int dressId);
    void showTitle(int titleId);

    Child<Control> center{this, "center"}, figurePlace{this, "center/figure"}, presented{this, "center/presented"};
    Child<DisplayObject> light{this, "center/light"}, titlebg{this, "center/titlebg"};  // behind a costume's name
    Child<Label> tipTxt{this, "center/tipTxt"};
    Child<Image> dressName{this, "center/dressName"}, title{this, "center/title"};
    Child<RichText> txtget{this, "center/txtget"};
    Child<Button> btnGet{this, "center/btnGet"};

    Ref<FigurePortrait> figure_;
    DressGet info_;
};
