/*
 * A purchase dialog for one item that keeps the request it was opened with and works out the rest
 * from it. onShow() stores the request in wish_, and showPrice() fills the fields from row_ to
 * availableMoney_, which the labels, the picker and buy() then share. Those fields are valid only
 * after showPrice() has run.
 */
#pragma once

#include "core/ui/CountPicker.h"
#include "core/ui/Helpers.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/shop/Shop.h"

// Sells an item that another screen needs and the player lacks. Slides in from the right.
class ShopQuickBuyUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const QuickBuy& wish);
    int itemTId() const { return wish_.itemTId; }

private:
    void build() override;
    void initLayout() override;
    void showPrice();
    void showTotal();
    void showAdvertisement();
    void bagChanged();
    void useAdvertisement();
    void buy();
    void sayWhatIsMissing(std::int64_t cost);
    void slide(bool in);
    std::string priced(std::int64_t amount, const char* gap) const;

    Child<DisplayObject> bg{this, "bg"};
    Child<Control> ui{this, "ui"}, input{this, "ui/input"}, panZhanqi{this, "ui/panZhanqi"};  // panZhanqi: advertising
    Child<ItemGrid> itemgrid{this, "ui/itemgrid"}, imgIcon{this, "ui/panZhanqi/imgIcon"};
    Child<Label> itemname{this, "ui/itemname"}, itemcount{this, "ui/itemcount"}, tipsTxt{this, "ui/tipsTxt"};
    Child<Label> title{this, "ui/title"}, txtnum{this, "ui/txtnum"}, txtall{this, "ui/txtall"};
    Child<Label> txtbuybtn{this, "ui/buy/txtbuybtn"};
    Child<RichText> itemprice{this, "ui/itemprice"}, total{this, "ui/total"};
    Child<Label> des1{this, "ui/panZhanqi/des1"}, des2{this, "ui/panZhanqi/des2"}, des3{this, "ui/panZhanqi/des3"};
    Child<Label> labBtnName{this, "ui/panZhanqi/btnUse/labBtnName"};
    Child<Button> dec{this, "ui/dec"}, add{this, "ui/add"}, max{this, "ui/max"}, btnBuy{this, "ui/buy"};
    Child<Button> close{this, "ui/close"}, close2{this, "ui/close2"}, btnUse{this, "ui/panZhanqi/btnUse"};

    // A copy, because later events compute the price again long after onShow() has returned.
    QuickBuy wish_;
    const ShopRow* row_ = nullptr;
    // Rich text that priced() puts before both the price and the total.
    std::string currencyIcons_;
    // Decides whether a lack of money leads to the gold check or to a plain refusal.
    bool isSoldForGold_ = false;
    // The price of one piece, and the sum of the currencies accepted for it.
    std::int64_t price_ = 0, availableMoney_ = 0;
    CountPicker count_{[this] { showTotal(); }};
    Cooldown purchase_{1};  // against a second tap before the answer
};
