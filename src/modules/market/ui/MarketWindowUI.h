#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Image.h"
#include "core/ui/ListView.h"
#include "core/ui/TableView.h"
#include "modules/market/Market.h"
#include "modules/market/MarketInfo.h"

class MarketWindowUI : public WindowUI {
public:
    static constexpr const char* layout = "market/MarketWindowUISkin";
    using WindowUI::WindowUI;
    void onBackKey() override;  // leads from the offers of one kind back to the kinds, and only then closes the window

private:
    WindowData getWindowData() override;
};

// The tags at the left. Beside them are the kinds of goods of the chosen tag, the offers of one kind, or the player's
// own stall.
class MarketUI : public Panel {
public:
    explicit MarketUI(Skin skin) : Panel(std::move(skin)), pages_(*this, pagesOrder) {}
    void onShow();
    bool leaveOffers();  // returns to the kinds; false: no offers are shown

private:
    static constexpr int pagesOrder = 5;
    struct Tag;
    struct Kind;
    void build() override;
    void onHide() override { pages_.hide(); }
    void onClear() override;

    void selectItem(const MarketRow& tag);
    void openKind(const MarketSubTag& kind);
    void openStall();
    void showTags();
    void showKind(Kind& cell, const MarketSubTag& kind);
    void updateStatList(const Event::MarketSaleStat& event);

    Child<ListView> tagList{this, "left/tagList"};
    Child<Button> btnSell{this, "left/btnSell"}, btnRecord{this, "left/btnRecord"};
    Child<DisplayObject> sellSelect{this, "left/sellSelect"};
    Child<Control> right{this, "right"};
    Child<TableView> kindList{this, "right/kindList"};

    const MarketRow* tag_ = nullptr;                // the chosen one
    std::optional<std::vector<SaleCount>> counts_;  // none before the server sends them
    PageHost pages_;
};
