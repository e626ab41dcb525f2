/*
 * Declares the page that every tab of the main bag uses. The list in cells_ owns the selection,
 * and this class keeps only what it needs to notice that the selected item or its number has
 * changed.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/bag/ui/BagCells.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/tips/ItemCard.h"

// The items of one tab, and the selected one's description at the right.
class BagContentUI : public Panel {
public:
    using Panel::Panel;
    void onShow(BagTab tab);

private:
    void build() override;
    void onHide() override { showMore(false, false); }
    void addEvents();

    void showUse(const BagUnit& unit, const ItemRow& item);
    // With false it draws from the attributes already received and asks the server for nothing.
    void showChosen(bool request = true);
    void showCapacity();
    void refreshCount();
    void onEquipDetail(const Event::OtherEquipDetail& event);
    const BagUnit* chosenOrSay();

    void onUse();
    void onTidy();
    void showTidy();

    void onMore();
    void showMore(bool open, bool fade = true);
    void fillMore(const ItemRow& item);
    Button& link(int number);

    Child<TableView> lvItems{this, "lvItems"};
    Child<ItemCard> detail{this, "detail"};
    Child<DisplayObject> empty{this, "empty"}, arrow{this, "arrow"};
    Child<Label> noting{this, "noting"}, capacity{this, "capacity"};
    Child<Button> tidy{this, "tidy"}, use{this, "use"}, more{this, "more"};
    Child<Control> moreTip{this, "moreOperateTip"};
    Child<Label> wautxt{this, "moreOperateTip/wautxt"}, operatetxt{this, "moreOperateTip/operatetxt"};
    Child<Button> link1{this, "moreOperateTip/link1"}, discard{this, "moreOperateTip/discard"};

    // Called back on a selection, with the default request, so a newly selected item's attributes
    // are asked for.
    BagCells cells_{[this] { showChosen(); }};
    std::int64_t nextTidyTime_ = 0;  // seconds since the client started
    // What showChosen drew last; an id of 0 means no item.
    std::int64_t shownId_ = 0, shownCount_ = 0;
    bool isMoreOpen_ = false;
};
