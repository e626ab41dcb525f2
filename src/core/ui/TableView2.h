#pragma once
// A list of groups, one of which can be open and then shows its own rows beneath it. The layout's "inner" holds two
// models: "item1" for groups, "item2" for the rows in them. Long lists have cells only in and near the view.
//     table->setCallBack([this](DisplayObject& cell, RowPlace at) { at.sub ? fillTask(...) : fillGroup(...); });
//     table->setData({5, 3, 0}, 1);                    // three groups with so many rows; the first is open
// All numbers count from 1. A cell is named after its place: "item3_0" is the third group's own row.

#include "core/ui/CellPool.h"
#include "core/ui/ScrollView.h"

struct RowPlace {
    int row = 0;             // among all that are shown
    int group = 0, sub = 0;  // `sub` is 0 on a group's own row
    bool operator==(const RowPlace&) const = default;
};

class TableView2 : public ScrollView {
public:
    static constexpr float ITEM_INTERVAL = 5, TOP_INTERVAL = 5, BOTTOM_INTERVAL = 5;

    using ScrollView::ScrollView;
    std::string_view uiType() const override { return "TableView2"; }

    void setCallBack(Call<void(DisplayObject& cell, RowPlace)> fill) { fill_ = std::move(fill); }
    // A tap on any row, told before a group with rows opens or closes.
    using Touched = Call<void(DisplayObject& cell, RowPlace, bool isOpenGroup)>;
    void setTouchCallBack(Touched touched) { touched_ = std::move(touched); }
    void onTouchItemCallback(DisplayObject& cell);          // tells of a tap that nobody made: to choose a row by code
    void setDirection(ScrollDirection direction) override;  // vertical only

    void setData(std::vector<int> rowsInGroups, int openGroup = 0);  // from the top; 0: none is open
    int getSelectIndex() const { return open_; }                     // the open group
    void refreshViewList(int group);                                 // opens or closes it, as a tap does
    void jumpToItemTop(int row);                                     // in half a second
    void scrollIntoView(int row);                                    // to the middle, unless it is wholly in sight

    void refreshAllItems();
    DisplayObject* getItemByIndex(int row) const;  // while it has a cell
    DisplayObject* getItemById1(int group) const;  // the group's own row
    static RowPlace getPlace(DisplayObject& cell);
    const Skin& model(bool sub) const { return pools_[sub].model; }

protected:
    void createContent() override;
    void innerMoved() override { recycle(); }
    void onClear() override;

private:
    int rows() const { return int(groups_.size()) + shown_; }
    RowPlace placeOf(int row) const;
    float startOf(int row) const;  // from the content's upper end
    float length() const;
    int rowAt(float distance) const;
    int cellsWanted() const;
    void recycle();
    void addCell(const RowPlace&);
    void refreshItem(DisplayObject& cell);
    void tapped(DisplayObject& cell);

    CellPool pools_[2];  // groups, and their rows
    Call<void(DisplayObject&, RowPlace)> fill_;
    Touched touched_;
    std::vector<int> groups_;
    int open_ = 0, shown_ = 0;  // the open group, and how many of its rows are out
    std::vector<Ref<DisplayObject>> cells_;
    Ref<engine::Action> unfolding_;
};
