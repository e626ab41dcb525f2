#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "modules/market/MarketInfo.h"

struct MarketKind {
    int bigTag = 0, subTag = 0;
};

// The offers of one kind. More are loaded as the player scrolls; a drop-down list filters them by quality or step.
class MarketChooseUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const MarketKind& kind);

private:
    struct Row;
    struct Filter;
    void build() override;

    void showList();
    void onDelete(const Event::MarketSaleItemDelete& gone);
    void onAppend();
    void showRow(Row& row, int number);
    void checkNextPage(int number);

    std::vector<Filter> filters() const;
    void buildFilters();
    void choose(const Filter& filter);
    void search();
    void unfold(bool open);

    Child<TableView> list{this, "list"};
    Child<Control> none{this, "none"}, btnGroup{this, "btnGroup"}, group{this, "btnGroup/group"};
    // attention: the help button
    Child<Button> btnChoose{this, "btnChoose"}, attention{this, "attention"}, btnModel{this, "btnGroup/group/btn"};
    Child<DisplayObject> up{this, "btnChoose/up"}, down{this, "btnChoose/down"}, touchBg{this, "btnGroup/touch"};
    Child<DisplayObject> groupBg{this, "btnGroup/group/bg"};
    Child<Label> noneText{this, "none/text"}, tips{this, "tips"};
    Child<Label> titleItem{this, "titleItem"}, titleUnit{this, "titleUnit"}, titleTotal{this, "titleTotal"};
    Child<Label> titleOperate{this, "titleOperate"};

    MarketKind kind_;
    CS_SALE_PAGE search_;
    bool searching_ = false;   // the first page hasn't arrived yet
    bool beginsAtTop_ = true;  // the next offers are those of a new search
    std::vector<Ref<DisplayObject>> buttons_;
};
