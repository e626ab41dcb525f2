/*
 * A panel that offers one shop row and lets the player pick a count. onShow() receives the row's
 * id and the tab. From then on count_ reports back through showTotal(), so the sum follows the
 * picker without build() having to connect the two.
 */
#pragma once

#include "core/ui/CountPicker.h"
#include "core/ui/Helpers.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopDefine.h"

// Asks how many of an item to buy.
class ShopBuyUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int rowId, ShopTab tab);
    // Gives 0 while row_ is null, so callers can ask before a row is set.
    int itemTId() const { return row_ ? row_->item_id : 0; }
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }
    bool maskLayerCb() override {
        slideOut();
        return false;
    }

private:
    void build() override;
    void refresh();
    void showPrice();
    void showTotal();
    void slideIn();
    void slideOut();

    Child<ItemGrid> itemgrid{this, "itemgrid"};
    Child<Label> title{this, "title"}, itemname{this, "itemname"}, introduce{this, "introduce"};
    Child<Label> itemprice{this, "itemprice"}, disPriceTxt{this, "disPriceTxt"}, total{this, "total"};
    Child<Label> itemcount{this, "itemcount"}, txtbuybtn{this, "buy/txtbuybtn"};
    Child<Label> txtnum{this, "txtnum"}, txtall{this, "txtall"};
    Child<Image> itemicon{this, "itemicon"}, itemicon2{this, "itemicon2"}, itemstate{this, "itemstate"};
    Child<DisplayObject> redLine{this, "redLine"};
    Child<Control> input{this, "input"};
    Child<Button> dec{this, "dec"}, add{this, "add"}, max{this, "max"}, buyButton{this, "buy"}, close{this, "close"};

    const ShopRow* row_ = nullptr;
    const ShopPage* page_ = nullptr;
    std::int64_t price_ = 0;
    // The callback captures this. As a member, the picker ends together with the panel that it
    // calls.
    CountPicker count_{[this] { showTotal(); }};
    Cooldown purchase_{1};  // against a second tap before the answer
};
