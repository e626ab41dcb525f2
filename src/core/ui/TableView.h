#pragma once
// A list of any length that keeps only the rows in sight, and moves those that leave to the ones that come. The
// layout's "inner" holds the row's model.
//     table->setCallBack([this](DisplayObject& cell, int row) { ... });      sets all of the cell, for rows from 1
//     table->setDataCount(int(goods.size()));
// Cells are used again for other rows: what a handler needs it reads when it runs, with getIndex(). For rows that come
// from a vector, also several to a line, fill() of core/ui/Fill.h does it all.
//
// During a load that takes frames (setFrameLoad, the effect) it stands still; the last count and jump wait for the end.

#include "core/ui/CellPool.h"
#include "core/ui/ScrollView.h"

namespace Event {
struct TableViewInitFinish {};  // all cells of a setDataCount are there
}

enum class LoadEffect { none, rightLeft };  // rows come in from the right, one after the other

class TableView : public ScrollView {
public:
    static constexpr float ITEM_INTERVAL = 5, TOP_INTERVAL = 5, BOTTOM_INTERVAL = 5;

    using ScrollView::ScrollView;
    std::string_view uiType() const override { return "TableView"; }

    void setCallBack(Call<void(DisplayObject& cell, int row)> fill) { fill_ = std::move(fill); }
    // Fills the cells anew, at the row of the last jumpToItemTop, or at the first.
    void setDataCount(int count, bool loadEffect = false) { load({count, loadEffect, false}); }
    void setDataCountInPlace(int count) { load({count, false, true}); }  // stays where the player has it
    int getDataCount() const { return count_; }
    void abortLoad(bool toTheTop = true);  // for a screen that hides while rows still come in

    void refreshAllItems();  // what the rows show has changed, not their number
    void refreshItemByIndex(int row);
    void refreshItem(DisplayObject& cell, int row);  // gives the cell that row
    void refreshItemPos(DisplayObject& cell);        // back to its row's place
    DisplayObject* getItemByIndex(int row) const;    // while it is in sight
    static int getIndex(DisplayObject& cell);        // the row that it shows
    std::vector<Ref<DisplayObject>> getAllItems() const { return cells_; }
    void removeAllItem();
    const Skin& model() const { return pool_.model; }
    float rowStep() const;  // from one row to the next

    // These take effect with the next setDataCount.
    void setDirection(ScrollDirection direction) override;
    void setLoadEffectType(LoadEffect effect) { effect_ = effect; }
    void setFrameLoad(bool on) { onePerFrame_ = on; }  // for rows that take long to make
    void setItemInterval(float gap) { gap_ = gap; }
    void setTopInterval(float gap) { top_ = gap; }
    void setBottomInterval(float gap) { bottom_ = gap; }

    void setScrollEnabledTemp(bool on);                    // whether it scrolls when no load runs
    void setJumpAnimated(bool on) { jumpAnimated_ = on; }  // jumpToItemTop is tryToAdjustTvInnerPos then
    void jumpToItemTop(int row);          // vertical: to the middle, as far as it goes; else to the left
    void tryToAdjustTvInnerPos(int row);  // scrolls there unless the row is wholly in sight

protected:
    void createContent() override;
    void innerMoved() override { recycle(); }
    void onClear() override;

private:
    struct Load {
        int count;
        bool effect, inPlace;
    };
    struct Jump {
        int row;
        bool middle;
    };

    float startOf(int row) const { return top_ + float(row - 1) * rowStep(); }
    int cellsWanted() const;
    int firstRow() const;  // of those that should have a cell now
    void load(Load);
    void addCell(int row, bool effect);
    void finishLoad(bool inPlace);
    void recycle();
    Vec2 centring(int row) const;
    Vec2 placeOf(int row) const;  // of the list's inside, once it has jumped there
    void jump(Jump);

    CellPool pool_;
    Call<void(DisplayObject&, int)> fill_;
    std::vector<Ref<DisplayObject>> cells_;
    int count_ = 0, jumpRow_ = 1;
    int first_ = 0;  // the cells show the rows from this one on
    float gap_ = ITEM_INTERVAL, top_ = TOP_INTERVAL, bottom_ = BOTTOM_INTERVAL;
    LoadEffect effect_ = LoadEffect::none;
    bool onePerFrame_ = false, loading_ = false, scrollsAfter_ = true, jumpAnimated_ = false;
    std::optional<Load> nextLoad_;  // asked for while a load runs
    std::optional<Jump> nextJump_;
    Ref<engine::Action> loadingAction_;
};
