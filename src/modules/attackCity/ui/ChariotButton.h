#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"

// Replaces the player's skills in a siege chariot. It casts one skill at towers, another at players.
class ChariotButton : public HudPiece {
public:
    void build() override;
    void refresh() override;
    void show(bool on);

private:
    Child<Control> skill{this, "bottomright/skill"};
    Child<Button> skillchariot{this, "bottomright/skill/skillchariot"};
};
