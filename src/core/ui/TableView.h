#pragma once
// A list of any length that has cells for the visible rows only: a cell that leaves the view is reused at the other
// end. The layout's "inner" holds the row's model.
//     table->setCallBack([this](DisplayObject& cell, int row) { ... });      fills the whole cell; the first row is 1
//     table->setDataCount(int(goods.size()));
// As cells are reused, a handler must read its row with getIndex() when it runs. To show a vector, also with several
// elements per row, use fill() of core/ui/Fill.h.
//
// While rows are added over several frames (setFrameLoad, LoadEffect), the table can't be scrolled, and the latest
// setDataCount and jump wait for the end.

#include "core/ui/CellPool.h"
#include "core/ui/ScrollView.h"

namespace Event {
struct TableViewInitFinish {};  // all cells of a setDataCount exist
}

enum class LoadEffect { none, rightLeft };  // rightLeft: rows slide in from the right, one after the other

class TableView : public ScrollView {
public:
    static constexpr float ITEM_INTERVAL = 5, TOP_INTERVAL = 5, BOTTOM_INTERVAL = 5;

    using ScrollView::ScrollView;
    std::string_view uiType() const override { return "TableView"; }

    void setCallBack(Call<void(DisplayObject& cell, int row)> fill) { fill_ = std::move(fill); }
    // Fills all cells anew, and scrolls to the row of the last jumpToItemTop, or to the first.
    void setDataCount(int count) { load({.count = count}); }
    void setDataCountWithEffect(int count) { load({.count = count, .effect = true}); }  // rows appear one by one
    void setDataCountInPlace(int count) { load({.count = count, .inPlace = true}); }    // keeps the scroll position
    int getDataCount() const { return count_; }
    void abortLoad(bool toTheTop = true);  // for a screen that hides while rows are added

    void refreshAllItems();  // for changed contents, not for another number of rows
    void refreshItemByIndex(int row);
    void refreshItem(DisplayObject& cell, int row);
    void refreshItemPos(DisplayObject& cell);      // moves the cell back to its row's place
    DisplayObject* getItemByIndex(int row) const;  // null: the row has no cell now
    static int getIndex(DisplayObject& cell);
    std::vector<Ref<DisplayObject>> getAllItems() const { return cells_; }
    void removeAllItem();
    const Skin& model() const { return pool_.model; }
    float rowStep() const;

    // These take effect with the next setDataCount.
    void setDirection(ScrollDirection direction) override;
    void setLoadEffectType(LoadEffect effect) { effect_ = effect; }
    void setFrameLoad(bool on) { onePerFrame_ = on; }  // true: adds one row per frame, if rows take long to fill
    void setItemInterval(float gap) { gap_ = gap; }
    void setTopInterval(float gap) { top_ = gap; }
    void setBottomInterval(float gap) { bottom_ = gap; }

    void setScrollEnabledTemp(bool on);                    // during a load: takes effect after it
    void setJumpAnimated(bool on) { jumpAnimated_ = on; }  // true: jumpToItemTop() calls tryToAdjustTvInnerPos()
    void jumpToItemTop(int row);          // vertical: to the middle, if possible; horizontal: to the left edge
    void tryToAdjustTvInnerPos(int row);  // vertical: scrolls the row to the middle, unless all of it is visible

protected:
    void createContent() override;
    void innerMoved() override { recycle(); }
    void onClear() override;

private:
    struct Load {
        int count;
        bool effect = false, inPlace = false;
    };

    float startOf(int row) const { return top_ + float(row - 1) * rowStep(); }
    int cellsWanted() const;
    int firstRow() const;  // the first row that should have a cell now
    void load(Load);
    void addCell(int row, bool effect);
    void finishLoad(bool inPlace);
    void recycle();
    Vec2 centring(int row) const;
    Vec2 placeOf(int row) const;  // the content's position after a jump there
    void jump(int row);

    CellPool pool_;
    Call<void(DisplayObject&, int)> fill_;
    std::vector<Ref<DisplayObject>> cells_;
    int count_ = 0, jumpRow_ = 1;
    int first_ = 0;  // the first row that has a cell
    float gap_ = ITEM_INTERVAL, top_ = TOP_INTERVAL, bottom_ = BOTTOM_INTERVAL;
    LoadEffect effect_ = LoadEffect::none;
    bool onePerFrame_ = false, loading_ = false, scrollsAfter_ = true, jumpAnimated_ = false;
    std::optional<Load> nextLoad_;  // starts when the running load has ended
    std::optional<int> nextJump_;
    Ref<engine::Action> loadingAction_;
};
