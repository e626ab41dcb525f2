/*
 * Declares the window for a battle's result, which takes all it shows from the CampResult given to
 * onShow() and requests nothing itself.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "protocol/CampProtocol.h"

class CampResultUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const CampResult& result);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    // The block is the name of a child of info, not a full path.
    void showNumber(const char* block, int text, const std::string& number);

    Child<DisplayObject> titleWin{this, "bg/titleWin"}, titleFail{this, "bg/titleFail"},
        titleLeft{this, "bg/titleLeft"};  // the player left early
    Child<Control> info{this, "info"}, top3Info{this, "top3Info"};
    Child<Button> btnShop{this, "bg/btns/btnShop"}, btnConfirm{this, "bg/btns/btnConfirm"};
};
