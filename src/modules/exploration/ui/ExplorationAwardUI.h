/*
 * Declares the result screen of a finished board, which offers either a reset or the shop and
 * closes itself after a countdown.
 */
#pragma once

#include "core/ui/Helpers.h"
#include "modules/exploration/Exploration.h"
#include "modules/item/ui/ItemGrid.h"

// The awards at the end of the board. `last`: from the last chest.
class ExplorationAwardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(std::optional<ExplorationGain> last);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override;

    Child<Label> time{this, "time"}, text1{this, "text1"}, text2{this, "text2"}, moneyText{this, "moneyText"};
    Child<DisplayObject> money{this, "qk.img.money01"};
    Child<Button> reset{this, "buttons/reset"}, exchange{this, "buttons/exchange"}, sure{this, "buttons/sure"};
    // The second grid is shown only if the last chest had content; otherwise the first holds the
    // final award.
    Child<ItemGrid> award1{this, "rward/grid1"}, award2{this, "rward/grid2"};
};
