#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "modules/funcNotice/FuncNotice.h"

// Shows the icon of a function that has just opened. After a touch or five seconds it closes, and the icon flies to its
// place on the main screen.
class FuncOpenUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const NewFunction& function);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void onPanelOpen() override;
    void onHide() override;
    void showIcon(const NewFunction& function);

    Child<Control> bg{this, "bg"}, holder{this, "bg/icon"};
    Child<Label> txttip{this, "txttip"}, funcName{this, "bg/funcName"}, use{this, "bg/use"};
    Call<void()> callback_;
};
