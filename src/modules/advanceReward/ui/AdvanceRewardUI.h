/*
 * A page for the step awards of a single growth line, redrawn from the kept record.
 */
#pragma once

#include "core/ui/Label.h"
#include "modules/advanceReward/AdvanceReward.h"
#include "modules/item/ui/ClaimRow.h"

class AdvanceRewardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int kind);

private:
    struct StepAwardRow;
    void build() override;
    void updateShow();
    void goToLine();
    Child<Label> notice{this, "top/notice"}, link{this, "top/link"};
    Child<Button> btnHelp{this, "top/btnHelp"};
    Child<ListView> content{this, "content"};
    /* Set by onShow(); 0 matches no line. */
    int kind_ = 0;
};
