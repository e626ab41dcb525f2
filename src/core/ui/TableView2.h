#pragma once
// A list of groups. One group can be open: its rows are then shown below its header. The layout's "inner" has two
// models: "item1" for groups, "item2" for their rows. In long lists, only the rows near the view have cells.
//     table->setCallBack([this](DisplayObject& cell, RowPlace at) { at.sub ? fillTask(...) : fillGroup(...); });
//     table->setData({5, 3, 0}, 1);                    // groups with 5, 3 and 0 rows; the first is open
// All numbers count from 1. A cell's name tells its place: "item3_0" is the header of the third group.

#include "core/ui/CellPool.h"
#include "core/ui/ScrollView.h"

struct RowPlace {
    int row = 0;             // counts the headers and the open group's rows
    int group = 0, sub = 0;  // `sub` is 0 for the group's header
    bool operator==(const RowPlace&) const = default;
};

class TableView2 : public ScrollView {
public:
    static constexpr float ITEM_INTERVAL = 5, TOP_INTERVAL = 5, BOTTOM_INTERVAL = 5;

    using ScrollView::ScrollView;
    std::string_view uiType() const override { return "TableView2"; }

    void setCallBack(Call<void(DisplayObject& cell, RowPlace)> fill) { fill_ = std::move(fill); }
    // Called for a tap on any row, before a group opens or closes. isOpenGroup: it is the open group's header.
    using Touched = Call<void(DisplayObject& cell, RowPlace, bool isOpenGroup)>;
    void setTouchCallBack(Touched touched) { touched_ = std::move(touched); }
    void onTouchItemCallback(DisplayObject& cell);  // calls the touch callback without a tap, to choose a row by code
    void setDirection(ScrollDirection direction) override;  // vertical only

    // openGroup 0: none
    void setData(std::vector<int> rowsInGroups, int openGroup = 0);
    int getSelectIndex() const { return open_; }  // the open group; 0: none
    void refreshViewList(int group);              // opens or closes the group, like a tap
    void jumpToItemTop(int row);                  // scrolls the row to the top in half a second
    void scrollIntoView(int row);                 // scrolls the row to the middle, unless it is completely visible

    void refreshAllItems();
    DisplayObject* getItemByIndex(int row) const;  // null: the row has no cell now
    DisplayObject* getItemById1(int group) const;  // the group's header
    static RowPlace getPlace(DisplayObject& cell);
    const Skin& model(bool sub) const { return pools_[sub].model; }

protected:
    void createContent() override;
    void innerMoved() override { recycle(); }
    void onClear() override;

private:
    int rows() const { return int(groups_.size()) + shown_; }
    RowPlace placeOf(int row) const;
    float startOf(int row) const;  // the distance from the content's upper end
    float length() const;
    int rowAt(float distance) const;
    int cellsWanted() const;
    void recycle();
    void addCell(const RowPlace&);
    void refreshItem(DisplayObject& cell);
    void tapped(DisplayObject& cell);

    CellPool pools_[2];  // for groups, and for their rows
    Call<void(DisplayObject&, RowPlace)> fill_;
    Touched touched_;
    std::vector<int> groups_;
    int open_ = 0, shown_ = 0;  // the open group, and how many of its rows are shown already
    std::vector<Ref<DisplayObject>> cells_;
    Ref<engine::Action> unfolding_;
};
