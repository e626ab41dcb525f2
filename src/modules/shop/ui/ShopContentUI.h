#pragma once

#include "core/ui/CountPicker.h"
#include "core/ui/TableView.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopDefine.h"
#include "modules/shop/ShopInfo.h"

struct ShopChoice {
    ShopTab tab{};
    int itemTId = 0;  // the item that the page selects; 0: the first
};

// A tab's items, two per row. At the right are the chosen one, its count, and the button that buys.
class ShopContentUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const ShopChoice& choice);

private:
    struct Goods;
    void build() override;
    void onShopRefresh(const Event::ShopRefresh& event);

    void reload(bool jumpToTop);
    bool isOnOffer(const ShopRow* row) const;
    void selectAvailable();
    void select(const ShopRow* row);
    void show(Goods& goods, const ShopItem& item);
    void refresh();  // each second, and when the money changes

    void showChosen();
    void showOffer();  // updates the values that may change while an item is chosen
    void showTotal();
    void typeCount();
    bool mayRecharge() const;  // real money buys this page's currency
    void buy();

    Child<TableView> goodList{this, "goodList"};
    // univalence: the chosen item
    Child<Control> univalence{this, "right/univalence"}, quantity{this, "right/quantity"}, total{this, "right/total"};
    Child<ItemGrid> itemIcon{this, "right/univalence/itemIcon"};
    Child<Label> name{this, "right/univalence/name"}, price{this, "right/univalence/price"};
    Child<Label> explain{this, "right/univalence/explain"};
    Child<Image> priceIcon{this, "right/univalence/curPriceIcon"}, totalIcon{this, "right/total/qk.img.money01"};
    Child<Label> tips{this, "right/tips"}, countdown{this, "right/countdown"};
    Child<Label> number{this, "right/quantity/number"}, totalNumber{this, "right/total/totalNumber"};
    Child<Label> countText{this, "right/quantity/quantity"}, totalText{this, "right/total/totalPrice"};
    Child<Button> dec{this, "right/quantity/dec"}, add{this, "right/quantity/add"}, max{this, "right/quantity/max"};
    Child<Control> count{this, "right/quantity/count"};
    Child<Button> btnBuy{this, "right/btnBuy"};
    Child<Label> buyText{this, "right/btnBuy/buy"};
    Child<DisplayObject> soldout{this, "right/soldout"}, allSold{this, "right/allSold"};

    const ShopPage* page_ = nullptr;
    const ShopRow* chosen_ = nullptr;
    CountPicker count_{[this] { showTotal(); }};
};
