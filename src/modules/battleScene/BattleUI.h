#pragma once

#include "modules/battleScene/frame/HudPiece.h"

// The main screen, open for as long as the player is in the world. It pins the groups of its layout to the window's
// edges; all else is done by its pieces.
class BattleUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    HudPiece* findPiece(bool (*wanted)(HudPiece&)) const;

private:
    void initLayout() override;
    void onHide() override;
    void pinGroups();
    void letTouchesThrough();
    template <class... Pieces> void addPieces();
    void updateAll();

    std::vector<std::unique_ptr<HudPiece>> pieces_;
};
