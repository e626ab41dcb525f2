/*
 * Binds the NPC's name, his words and two buttons to named children of a panel. Only marrying
 * needs a method of the class; divorcing uses no state of the dialog.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// The dialog with the NPC for weddings.
class MarryEntryUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
    void onHide() override;
    void startProposal();

    Child<Label> npcName{this, "name"}, dialog{this, "dialog"};
    Child<Button> marry{this, "marry"}, divorce{this, "divorce"};
};
