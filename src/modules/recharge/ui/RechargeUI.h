#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "modules/recharge/Recharge.h"
#include "modules/vip/ui/VipBar.h"

// The goods for real money, below the progress to the next VIP level.
class RechargeUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return kSnapshotBg; }

private:
    struct Goods;
    void build() override;
    void onHide() override;
    void refreshGoods();
    void fillLine(Control& line, int number);
    void fill(Goods& cell, const RechargeGoods& goods);
    void showGift(Goods& cell, const RechargeGoods& goods, bool isBought);

    Child<Label> titleTxt{this, "titleTxt"}, btnTxt{this, "vipBtn/btnTxt"};
    Child<Button> vipBtn{this, "vipBtn"};
    Child<TableView> list{this, "list"};

    VipBar vipBar_;
    std::vector<RechargeGoods> goods_;  // in the listed order
};
