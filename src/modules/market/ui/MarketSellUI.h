/*
 * The page of the player's own stall, which MarketUI shows beside its tags under the page name
 * "sell". The Child members find their nodes in the skin by path, so a node renamed there needs
 * the same change here.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/bag/ui/BagCells.h"
#include "modules/market/MarketInfo.h"

class MarketSellUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Row;
    void build() override;
    void updateMySaleList();
    void showTimes();

    Child<TableView> lvItems1{this, "right/lvItems1"};
    Child<Label> titleBag{this, "right/title"}, noneToSell{this, "right/none"}, tip{this, "tip"};
    Child<ListView> onOfferList{this, "onOffer/onOfferList"};  // items on offer
    Child<Label> titleOffers{this, "onOffer/title"}, saleCount{this, "onOffer/saleCount"};
    Child<Label> noSaleTip{this, "onOffer/noSaleTip"};
    Child<Button> attention{this, "attention"};  // the help button

    BagCells cells_{[] {}};
};
