/*
 * Declares the page for putting stones into a worn piece, where a tap on a hole sends a request
 * and the next refresh shows its effect.
 */
#pragma once

#include "core/ui/Button.h"
#include "modules/equip/ui/PiecePage.h"

class EquipStoneUI : public PiecePage {
public:
    using PiecePage::PiecePage;
    void onShow();

private:
    struct Hole;
    Hole& holeAt(int number);
    void build() override;
    void showPiece() override;
    void forgetPreviousPiece() override { power_.setVisible(false); }
    void onHoleTap(int number);
    void onRefreshStone();

    Child<Control> mid{this, "mid"}, stand{this, "mid/piece"}, stone{this, "mid/stone"}, bottom{this, "bottom"};
    Child<Button> btnSuit{this, "mid/btnSuit"};
    Child<Label> lblPower{this, "bottom/power/lblPower"};
    FightEffect power_;

    struct Request {
        // Both are fixed at the tap, as the player may select another piece before the answer.
        int pos, hole;
        bool replacesStone;
    };
    std::optional<Request> request_;  // the latest one; the next answer is shown for it
};
