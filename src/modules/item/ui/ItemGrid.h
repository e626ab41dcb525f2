#pragma once
// A cell with an item in it: its picture, the frame of its quality and how many. Layouts have one with `cell`:
//     Child<ItemGrid> itemIcon{this, "itemIcon"};
//     itemIcon->setIcon(row.item_id), itemIcon->setCnt(3);
// A tap tells what the item is, unless setTouchable(false).

#include "core/base/Control.h"

class Label;
class Image;

class ItemGrid : public Control {
public:
    explicit ItemGrid(Skin skin = nullptr);
    std::string_view uiType() const override { return "ItemGrid"; }

    void setIcon(int itemTId);                          // 0: empty again
    void setCnt(std::int64_t count);                    // 0 or 1: none is shown
    void clearGrid() { setIcon(0), setCnt(0); }
    void setTouchable(bool on) { touchEnabled = on; }
    int itemTId() const { return itemTId_; }

protected:
    void init() override;
    void onClear() override;

private:
    Ref<Image> picture(const char* name);

    int itemTId_ = 0;
    Ref<Image> quality_, icon_;
    Ref<Label> count_;
};
