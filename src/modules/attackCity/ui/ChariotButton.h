#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"

// In a siege chariot the player has one attack, whose button replaces all his skills.
class ChariotButton : public HudPiece {
public:
    void build() override;
    void refresh() override;
    void show(bool on);

private:
    Child<Control> skill{this, "bottomright/skill"};
    Child<Button> skillchariot{this, "bottomright/skill/skillchariot"};
};
