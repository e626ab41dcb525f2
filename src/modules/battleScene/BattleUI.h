#pragma once

#include "modules/battleScene/frame/HudPiece.h"

// The main screen. It anchors its groups of nodes to the window's edges. Its pieces do everything else.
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
