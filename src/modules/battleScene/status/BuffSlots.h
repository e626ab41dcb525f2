#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/BuffBook.h"

// The icons of the first five buffs that show, under the player's head. A tap opens the list of all of them.
class BuffSlots : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void onBuffRefresh(const Event::BuffRefresh& change);
    void flyIn(Button& slot);

    Child<Control> hero{this, "topleft/char"};
    std::array<Button*, 5> slots_{};
};
