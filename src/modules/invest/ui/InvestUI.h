/*
 * Declares the windows of the plan and the fund and the page they share. A window contributes
 * little but its type(), which refreshView passes on; the page keeps it and looks up its
 * Investment by it at each use.
 */
#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/PageView.h"
#include "core/ui/Progress.h"
#include "modules/invest/Investment.h"

class InvestUI : public WindowUI {
public:
    using WindowUI::WindowUI;
    void refreshView(const std::any&) override { WindowUI::refreshView(type()); }

protected:
    // Overridden for the fund; the title and the content of the page follow from it.
    virtual InvestType type() const { return InvestType::plan; }

private:
    WindowData getWindowData() override;
};

class RankFundUI : public InvestUI {
public:
    using InvestUI::InvestUI;

private:
    InvestType type() const override { return InvestType::fund; }
};

// The page in InvestUI. Before the purchase it shows the offer and its price, afterwards the awards to take.
class InvestPage : public Panel {
public:
    using Panel::Panel;
    void onShow(InvestType type);

private:
    struct Goods;
    struct Column;
    void build() override;
    const Investment& offer() const { return investment(type_); }
    void refresh();

    void showSale();
    void buy();

    void showPages();  // begins with the highest day or level reached
    void refreshPages();
    void choose(int page);
    void showChoice();
    void drawPage(int page);
    void drawColumn(Control& column, const InvestAwardRow& row, InvestAward kind);

    Child<Control> before{this, "before"}, after{this, "after"};
    Child<Label> lblTime{this, "before/left/lblTime"}, price{this, "before/left/price"};
    Child<Button> btnBuy{this, "before/left/btnBuy"};
    Child<Progress> progress{this, "after/top/progress"};
    Child<PageView> pages{this, "after/pages"};
    Child<Button> btnLeft{this, "after/btnLeft"}, btnRight{this, "after/btnRight"};
    Child<Label> desc{this, "after/desc"};

    InvestType type_ = InvestType::plan;
    // The rows as last drawn; refreshPages compares them with the present ones to notice a merger.
    Investment::Rows rows_;
    // Counts from 1; 0 means none, which lets the next choose take effect in any case.
    int chosen_ = 0;
};
