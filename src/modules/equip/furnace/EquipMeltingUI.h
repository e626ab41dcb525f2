#pragma once

#include "core/ui/Button.h"
#include "core/ui/TableView.h"
#include "modules/equip/furnace/Furnace.h"
#include "protocol/BagProtocol.h"

#include <set>

class ItemGrid;

// Feeds the bag's runes to the furnace, whose level makes the player stronger. A tap on a rune smelts that one, the
// button all green and blue ones.
class EquipMeltingUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onHide() override;
    void onFrame(double seconds) override { furnace_.rise(seconds); }
    void onMeltingData();

    void reload();
    void showRune(ItemGrid& cell, const BagUnit& rune);
    std::vector<ItemGrid*> cellsInSight() const;
    void showButton();
    std::vector<std::int64_t> plainRunes() const;

    void smeltOne(std::int64_t itemId);
    void smeltAll();
    void askToSmelt(const std::vector<std::int64_t>& itemIds);  // only about those that he may want to wear
    void smelt(const std::vector<std::int64_t>& itemIds);

    Child<TableView> tbList{this, "right/tbList"};
    Child<Label> title{this, "right/title"};
    Child<Button> btnMelting{this, "right/btnMelting"}, btnDesc{this, "mid/btnDesc"};
    Furnace furnace_{this};

    std::set<std::int64_t> burning_;        // until the server has taken them
    std::optional<std::int64_t> knownExp_;  // all that the furnace has had, when the server last told
};
