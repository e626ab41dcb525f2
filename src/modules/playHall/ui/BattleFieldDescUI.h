#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"

// Tells how a battlefield is played. It grows out of the button that asked for it, and shrinks back into it.
class BattleFieldDescUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int battlefield, const WeakRef<DisplayObject>& anchor);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void growFrom(const WeakRef<DisplayObject>& anchor);
    void shrink();

    Child<Control> ui{this, "ui"};
    Child<Button> btnClose{this, "ui/btnClose"};
    Child<Label> labTitle{this, "ui/labTitle"}, labRules{this, "ui/labRules"};
    Child<Image> panDesc{this, "ui/panDesc"};
};
