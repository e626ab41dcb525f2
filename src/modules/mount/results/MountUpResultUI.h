#pragma once

#include "core/ui/TableView.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/results/CelebrationUI.h"

// Celebrates a new level, as the sword pool does: the model with two rewards, or with a table of attributes. Its button
// sends the rewards flying to the bag. With a table, the pop-up of the player's power waits until it has closed.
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

    bool isOfSwordPool_ = false, holdsPower_ = false;
};
