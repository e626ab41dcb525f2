#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/funcNotice/FuncNotice.h"

// Presents a new function or piece of equipment under a turning halo. The player claims it, or the countdown does. Then
// it flies to the place where he will find it.
class FunctionNoticeFinishUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const FunctionShow& show);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void onHide() override;
    void showRow();
    void showModel();
    void onGetClicked();
    void flyModel();

    Child<Control> ui{this, "ui"}, light{this, "ui/light"}, panShapeAni{this, "panShapeAni"};
    Child<Image> title{this, "ui/title"}, imgGrade{this, "ui/imgGrade"};
    Child<RichText> txtintro{this, "ui/txtintro"};
    Child<Label> lblName{this, "ui/lblName"}, tipTxt{this, "ui/tipTxt"};
    Child<Button> btnGet{this, "btnGet"};

    FunctionShow show_;
    const FuncOpenShowRow* row_ = nullptr;
    Ref<DisplayObject> model_;
    bool isClaimed_ = false;
};
