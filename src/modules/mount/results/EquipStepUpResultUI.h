#pragma once

#include "core/ui/ListView.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/results/CelebrationUI.h"

// Presents a new or upgraded piece of a growth line's equipment, with its attributes. For a new piece it waits until
// the server has sent these.
class EquipStepUpResultUI : public CelebrationUI {
public:
    using CelebrationUI::CelebrationUI;
    void onShow(const EquipResult& result);

private:
    struct Row;
    void onButton() override { closeUI(); }
    void showNewPiece(const BagUnit& unit, bool mayAsk);
    void showPiece(const EquipDetail& piece, const char* title);

    Child<ItemGrid> picture{this, "result/picture"};
    Child<Control> attributes{this, "result/attributes"};
    Child<ListView> list{this, "result/attributes/list"};
};
