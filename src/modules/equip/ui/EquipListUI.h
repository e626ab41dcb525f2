#pragma once

#include "core/base/Panel.h"
#include "core/ui/TableView.h"

struct BagUnit;

// The list and the pages know each other only by these. An index is the position of a worn piece.
namespace Event {
struct EquipListChangeIndexEvent {  // a page has chosen
    int index;
};
struct EquipListTouchEvent {  // the player has
    int index;
};
}

// The worn pieces at the left of the forge. A row shows what matters on the present page, and a red dot when that page
// could improve the piece. A tap chooses it.
class EquipListUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& pageName);

private:
    struct Row;
    void build() override;
    void onHide() override;
    void reload(bool slideIn);
    void followWorn();
    void show(Row& row, const BagUnit& piece);
    bool hasWork(int pos) const;
    void beginWith(int pos);
    void select(int pos);
    void goToSelected();
    void onRowTap(int pos);

    Child<TableView> tbEquipList{this, "list/tbEquipList"};

    std::string pageName_;
    std::vector<int> positions_;  // of the rows
    int selected_ = 1;
};
