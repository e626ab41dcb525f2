/*
 * Declares the panel of the player's own character, built around a CharSheet.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "modules/unused/charWindows/ui/CharSheet.h"

namespace Summary {

class CharInfoUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onPlayerDataUpdate();
    void showEquip();
    void showRing();

    Child<Button> marry{this, "marry"}, help{this, "attr/help"}, showsuite{this, "showSuiteGroup/showsuite"};
    Child<Image> suiteImage{this, "showSuiteGroup/showsuite/showsuite"};
    Child<ItemGrid> ring{this, "equip/equip9"};
    /* Has no nodes until build() hands it this panel as its root, so that must come before any
       showing. */
    CharSheet sheet_;
};

}
