#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/funcOpen/FuncButtons.h"

// The buttons of all open functions: in the lower right corner, in three rows at the upper right, and beside the
// player's portrait. Only the shop has a fixed place in its row. The bag's button isn't part of a row.
class FunctionButtons : public HudPiece {
public:
    void build() override;
    void refresh() override { initEntryPos(); }

    void initEntryPos();
    Button* node(FUNCBTNDEFINE btnId) const;  // null: the layout has none
    Button& bagButton() const { return *bag; }
    // whether the button is in a row, or folded into a menu or another button
    bool isOffered(FUNCBTNDEFINE btnId) const;

private:
    void updateOpenList();
    Vec2 layoutPosition(FUNCBTNDEFINE btnId) const;
    Vec2 placeInRow(FuncRow row, FUNCBTNDEFINE btnId, int before) const;
    void updateSwitchRed();

    Child<Button> bag{this, "bottomright/bag"}, switchButton{this, "bottomright/switch"};
    Child<Control> showpreshow{this, "topright/showpreshow"}, thirdRow{this, "topright/activity2"};
    FuncRows openList_;
};
