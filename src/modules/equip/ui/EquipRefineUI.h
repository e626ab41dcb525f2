#pragma once

#include "core/ui/Button.h"
#include "modules/equip/ui/PiecePage.h"

namespace Event {
struct RefreshEquipRefrine;
struct PlayerDataUpdate;
}

// The six slots for refining a worn piece, and the sum of their attributes. A tap refines once. While the player holds
// a slot, the count rises, but stops before the next breakthrough. The request is sent when he lets go.
class EquipRefineUI : public PiecePage {
public:
    using PiecePage::PiecePage;
    void onShow();

private:
    struct Slot;
    Slot& slotAt(int number);
    RefineSlot stateOf(int number) const;
    void build() override;
    void onHide() override;
    void forgetPreviousPiece() override;

    void showPiece() override;
    void showTotals();
    void onRefreshRefine(const Event::RefreshEquipRefrine& done);
    void showFightRise(const Event::PlayerDataUpdate& update);

    void onSlotTouch(int number, TouchPhase phase);
    void press(int number);
    void countUp();
    void release();
    void request(int number, int count);

    Child<Control> mid{this, "mid"}, stand{this, "mid/piece"}, fight{this, "bottom/fight"};
    Child<Control> totals[3]{{this, "bottom/attack"}, {this, "bottom/defense"}, {this, "bottom/blood"}};
    Child<Label> tips{this, "mid/tips"}, fightlabel{this, "bottom/power/fightlabel"};
    Child<Label> fightaddlabel{this, "bottom/fight/fightaddlabel"};
    Child<Button> help{this, "bottom/help"};
    FightEffect power_;
    std::map<int, std::int64_t> shownTotals_;  // by attribute; empty until the piece's first totals have been shown

    struct Hold {
        int slot = 0;  // 0: no slot is held
        bool isCounting = false;
        bool hasWaited = false;  // the first tick doesn't count
        int count = 0;
    } hold_;
};
