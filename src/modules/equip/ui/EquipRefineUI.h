#pragma once

#include "core/ui/Button.h"
#include "modules/equip/ui/PiecePage.h"

namespace Event {
struct RefreshEquipRefrine;
struct PlayerDataUpdate;
}

// The six slots in which a worn piece is refined, and what they add up to. A tap on a slot refines once. While the
// finger stays it counts up, at most to the next breakthrough, and all are asked for when it is lifted.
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
    void onOtherPiece() override;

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
    std::map<int, std::int64_t> shownTotals_;  // by attribute; empty: none yet of this piece

    struct Hold {
        int slot = 0;  // 0: no finger is down
        bool isCounting = false;
        bool hasWaited = false;  // for the first beat, which doesn't count
        int count = 0;
    } hold_;
};
