/*
 * Two panels with a battlefield's rules: one unfolds from an anchor and can be closed with a
 * button, the other is a plain panel with the rules alone.
 */
#pragma once

#include "core/frames/UnfoldingPanel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"

class BattleFieldDescUI : public UnfoldingPanel {
public:
    using UnfoldingPanel::UnfoldingPanel;
    void onShow(int battlefield, const WeakRef<DisplayObject>& anchor);

private:
    void build() override;

    Child<Button> btnClose{this, "ui/btnClose"};
    Child<Label> labTitle{this, "ui/labTitle"}, labRules{this, "ui/labRules"};
    Child<Image> panDesc{this, "ui/panDesc"};
};

class BattleFieldRulesUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int battlefield);

private:
    Child<Label> labRules{this, "line/labRules"};
};
