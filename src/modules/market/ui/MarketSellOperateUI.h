#pragma once

#include "core/frames/PageHost.h"
#include "core/ui/Button.h"
#include "core/ui/Drag.h"
#include "core/ui/Helpers.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/market/Market.h"

class ItemCard;
struct BagUnit;

// Offers a stack of the bag for sale, or a part of it. The dialog closes when the market has accepted the offer.
class MarketSellOperateUI : public Panel {
public:
    explicit MarketSellOperateUI(Skin skin) : Panel(std::move(skin)), tip_(*this, tipOrder) {}
    void onShow(std::int64_t itemId);
    bool hasOffered() const { return hasOffered_; }
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    static constexpr int tipOrder = 1;
    void build() override;
    void onHide() override;
    void onClear() override;

    void showOffersLeft();
    const BagUnit* unitOrClose();  // nullptr: it has left the bag, and the dialog closes
    void showTip(const BagUnit& unit);
    void placeTip(ItemCard& card);
    void showPriceLimits(const BagUnit& unit);
    void showFee();

    void setCount(std::int64_t count);
    void add();
    void minus();
    void onBarTouch(const TouchRecord& touch);
    void slideTo(Vec2 finger);
    void showTotal();
    void typePrice();
    void sell();

    Child<Control> bg{this, "bg"}, bar{this, "bar"}, slide{this, "bar/slide"};
    Child<Progress> filled{this, "bar/filled"};
    Child<Label> title{this, "title"}, quantity{this, "quantity"}, NumVal{this, "NumVal"}, tips{this, "tips"};
    Child<Button> btnMinus{this, "btnMinus"}, btnAdd{this, "btnAdd"}, btnSell{this, "btnSell"};
    Child<Label> unitPrice{this, "unitPrice"}, lblNumber{this, "lblNumber"};  // lblNumber: the price
    Child<Control> unitPriceInput{this, "unitPriceInput"};
    Child<Label> lblMinimum{this, "lblMinimum"}, total{this, "total"}, lblTotalNumber{this, "lblTotalNumber"};
    Child<Label> charge{this, "charge"}, discount{this, "discount"};

    std::int64_t itemId_ = 0, count_ = 1;
    std::int64_t minimum_ = 0, maximum_ = 0;  // limits for the price of one item
    Drag drag_;                               // of the slider
    bool hasOffered_ = false;
    Cooldown sellCooldown_{1};  // against a second tap before the answer
    PageHost tip_;
};
