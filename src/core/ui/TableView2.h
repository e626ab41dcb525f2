#pragma once
// A list of groups, one of which can be open and then shows its own rows beneath it. The layout's "inner" holds two models:
// "item1" for groups, "item2" for the rows in them. Only what is in sight exists.
//     table->setCallBack([this](DisplayObject& cell, RowPlace at) { at.sub == 0 ? fillGroup(cell, at.group) : fillRow(...); });
//     table->setData({5, 3, 0}, 1);                    // three groups with so many rows; the first is open
// All numbers count from 1; `sub` is 0 on a group's own row.

#include "core/ui/ScrollView.h"

struct RowPlace {
    int row = 0, group = 0, sub = 0;
    bool operator==(const RowPlace&) const = default;
};

class TableView2 : public ScrollView {
public:
    explicit TableView2(Skin skin) : ScrollView(std::move(skin)) {}
    std::string_view uiType() const override { return "TableView2"; }

    void setCallBack(Call<void(DisplayObject& cell, RowPlace)> fill) { fill_ = std::move(fill); }
    void setTouchCallBack(Call<void(DisplayObject& cell, RowPlace, bool isOpenGroup)> touched) { touched_ = std::move(touched); }
    void setItemInterval(float gap) { gap_ = gap; }
    void setTopInterval(float gap) { top_ = gap; }
    void setVerticalItemPositionX(float x) { x_ = x; }

    void setData(std::vector<int> rowsInGroups, int openGroup = 0);     // 0: none is open
    int getSelectIndex() const { return open_; }        // the open group
    void refreshAllItems();
    void refreshItemByIndex(int row);
    DisplayObject* getItemByIndex(int row) const;       // while it is in sight
    DisplayObject* getItemById1(int group) const;       // the group's own row
    void refreshViewList(int group);                    // opens or closes it, as a tap does
    void jumpToItemTop(int row);

protected:
    void init() override;
    void onClear() override;

private:
    struct Cell { Ref<DisplayObject> widget; RowPlace at; };
    int shown() const { return open_ > 0 ? groups_[std::size_t(open_ - 1)] : 0; }
    int rows() const { return int(groups_.size()) + shown(); }
    RowPlace placeOf(int row) const;
    float topOf(const RowPlace&) const;                 // from the content's upper end
    float heightOf(const RowPlace& at) const { return at.sub ? model2_->height : model1_->height; }
    float length() const;
    void layOut(bool keepTop);
    void update();
    void place(Cell& cell);
    Cell takeCell(const RowPlace&);
    void putBack(Cell& cell);

    Skin model1_, model2_;
    Call<void(DisplayObject&, RowPlace)> fill_;
    Call<void(DisplayObject&, RowPlace, bool)> touched_;
    std::vector<int> groups_;
    int open_ = 0;
    float gap_ = 5, top_ = 5, bottom_ = 5, x_ = 0;
    float unfolded_ = 1;                                // how far the open group has unfolded
    std::vector<Cell> cells_;
    std::vector<Ref<DisplayObject>> spare1_, spare2_;
    Ref<engine::Action> watching_, unfolding_;
    std::optional<Vec2> seenFrom_;
};
