#pragma once

#include "core/base/Panel.h"
#include "core/ui/TableView.h"

struct BagUnit;

// Events between the list and the pages. The index is the place of a worn piece.
namespace Event {
struct EquipListChangeIndexEvent {  // a page has selected the piece
    int index;
};
struct EquipListTouchEvent {  // the player has selected the piece
    int index;
};
}

// The worn pieces at the left of the forge. A row shows what matters on the current page, and a red dot if that page
// can improve the piece.
class EquipListUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& pageName);

private:
    struct Row;
    void build() override;
    void onHide() override;
    void reload(bool slideIn);
    void onWornChange();
    void show(Row& row, const BagUnit& piece);
    bool hasWork(int pos) const;
    void beginWith(int pos);
    void select(int pos);
    void goToSelected();
    void onRowTap(int pos);

    Child<TableView> tbEquipList{this, "list/tbEquipList"};

    std::string pageName_;
    std::vector<int> positions_;  // the place of each row's piece
    int selected_ = 1;
};
