#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/BuffBook.h"

// The icons of up to five of the player's buffs, below his portrait.
class BuffSlots : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void onBuffRefresh(const Event::BuffRefresh& change);
    void flyIn(Button& slot);

    Child<Control> portrait{this, "topleft/char"};
    std::array<Button*, 5> slots_{};
};
