#pragma once

#include "core/frames/UnfoldingPanel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"

// Tells how a battlefield is played. It grows out of the button that asked for it, and shrinks back into it.
class BattleFieldDescUI : public UnfoldingPanel {
public:
    using UnfoldingPanel::UnfoldingPanel;
    void onShow(int battlefield, const WeakRef<DisplayObject>& anchor);

private:
    void build() override;
    void waitAtTheEntrance();

    Child<Button> btnClose{this, "ui/btnClose"};
    Child<Label> labTitle{this, "ui/labTitle"}, labRules{this, "ui/labRules"};
    Child<Image> panDesc{this, "ui/panDesc"};
};
