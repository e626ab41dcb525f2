#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/TableView.h"
#include "modules/recharge/Recharge.h"

// What is on sale for real money, three in a line; above it how far the next VIP level is. A tap on a thing orders it.
class RechargeUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return kSnapshotBg; }

private:
    struct Goods;
    void build() override;
    void onHide() override;
    void askForGoods();
    void refreshVip();
    void refreshGoods();
    void fillLine(Control& line, int number);
    void fill(Goods& cell, const RechargeGoods& goods);
    void showGift(Goods& cell, const RechargeGoods& goods, bool isBought);

    Child<Label> titleTxt{this, "titleTxt"}, vipTxt{this, "vip/vipTxt"}, btnTxt{this, "vipBtn/btnTxt"};
    Child<Button> vipBtn{this, "vipBtn"};
    Child<DisplayObject> pbBg{this, "progressBar/pbBg"}, lightImg{this, "progressBar/lightImg"};
    Child<Progress> progress{this, "progressBar/progress"};
    Child<Label> valTxt{this, "progressBar/valTxt"}, nextVipTxt{this, "progressBar/vipTxt"};
    Child<Label> tips1Txt{this, "progressBar/tips1Txt"}, tips2Txt{this, "progressBar/tips2Txt"};
    Child<Label> fullLvTip{this, "progressBar/fullLvTip"};
    Child<DisplayObject> littleVipImg{this, "progressBar/littleVipImg"};
    Child<TableView> list{this, "list"};

    std::vector<RechargeGoods> goods_;  // as they are listed
};
