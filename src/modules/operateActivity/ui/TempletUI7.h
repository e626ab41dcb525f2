#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

#include <map>

// The day's bargains.
class TempletUI7 : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Goods;
    void build() override;
    void onHide() override;
    void showGoods();

    // prices of the shown goods; if a price changes, the open purchase dialog closes
    std::map<int, std::int64_t> prices_;
    Child<Label> rtTxtActivityTime{this, "top/rtTxtActivityTime"};
    Child<Button> btnRecharge{this, "top/btnRecharge"};
    Child<ListView> listViewItem{this, "listViewItem"};
};
