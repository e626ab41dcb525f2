#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// The talk with the NPC who holds weddings: the player may set out to propose here, or ask for a divorce.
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
