#pragma once

#include "core/ui/TableView.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/results/CelebrationUI.h"

// Presents a new level of the sword pool: the model with a table of attributes, or with two rewards, which the button
// lets fly to the bag. With a table, the pop-up for the player's power waits until this closes.
class MountUpResultUI : public CelebrationUI {
public:
    using CelebrationUI::CelebrationUI;
    void onShow(const ResultShowParams& params);

private:
    struct Row;
    void onHide() override;
    void onButton() override;

    Child<Control> itemscon{this, "result/itemscon"}, attList{this, "result/attList"};
    Child<ItemGrid> item1{this, "result/itemscon/item1"}, item2{this, "result/itemscon/item2"};
    Child<Label> heading{this, "result/attList/heading"};
    Child<TableView> tbList{this, "result/attList/tbList"};

    bool isOfSwordPool_ = false, showsAttributes_ = false;
};
