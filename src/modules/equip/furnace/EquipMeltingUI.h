#pragma once

#include "core/ui/Button.h"
#include "core/ui/TableView.h"
#include "modules/equip/furnace/Furnace.h"
#include "protocol/BagProtocol.h"

#include <set>

class ItemGrid;

// The page for smelting runes, which raise the furnace's level. A tap on a rune smelts it, the button smelts all green
// and blue ones.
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
    void askToSmelt(const std::vector<std::int64_t>& itemIds);
    void smelt(const std::vector<std::int64_t>& itemIds);

    Child<TableView> tbList{this, "right/tbList"};
    Child<Label> title{this, "right/title"};
    Child<Button> btnMelting{this, "right/btnMelting"}, btnDesc{this, "mid/btnDesc"};
    Furnace furnace_{this};

    std::set<std::int64_t> burning_;        // runes that are being smelted, until they have left the bag
    std::optional<std::int64_t> knownExp_;  // the furnace's total experience in the server's last packet
};
