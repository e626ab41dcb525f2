#pragma once
// A list of any length that keeps only the rows in sight, and moves those that leave to the ones that come. The layout's
// "inner" holds the row's model.
//     table->setCallBack([this](DisplayObject& cell, int row) { ... });      sets all of the cell, for rows from 1
//     table->setDataCount(int(goods.size()));
// Cells are used again for other rows: what a handler needs it reads when it runs, with getIndex().

#include "core/ui/ScrollView.h"

namespace Event {
struct TableViewInitFinish {};                          // all cells of a setDataCount are there
}

enum class LoadEffect { none, rightLeft };              // rows come in from the right, one after the other

class TableView : public ScrollView {
public:
    explicit TableView(Skin skin);
    std::string_view uiType() const override { return "TableView"; }

    void setCallBack(Call<void(DisplayObject& cell, int row)> fill) { fill_ = std::move(fill); }
    void setDataCount(int count, bool loadEffect = false);      // and fills the cells anew
    int getDataCount() const { return count_; }

    void refreshAllItems();                             // what the rows show has changed, not their number
    void refreshItemByIndex(int row);
    DisplayObject* getItemByIndex(int row) const;       // while it is in sight
    static int getIndex(DisplayObject& cell);           // the row that it shows
    std::vector<Ref<DisplayObject>> getAllItems() const;
    void removeAllItem();

    void setDirection(ScrollDirection direction) override;
    void setLoadEffectType(LoadEffect effect) { effect_ = effect; }
    void setFrameLoad(bool on) { oneAFrame_ = on; }     // for rows that take long to make
    void setLimitItemNum(int cells) { limit_ = cells; }
    void setScrollEnabledTemp(bool on);
    void setItemInterval(float gap) { gap_ = gap; }
    void setTopInterval(float gap) { top_ = gap; }
    void setBottomInterval(float gap) { bottom_ = gap; }
    void setItemIntervalBottom(float y) { across_.y = y; }
    void setVerticalItemPositionX(float x) { across_.x = x; }
    void setDefaultModelHeight(float height);           // takes effect with the next setDataCount
    void setJumpAnimated(bool on) { jumpAnimated_ = on; }

    void jumpToItemTop(int row);                        // vertical: into the middle, as far as that goes; else to the left
    void jumpToItemMid(int row);
    void tryToAdjustTvInnerPos(int row);                // scrolls there unless the row is wholly in sight
    void abortLoad();                                   // for a screen that hides while rows still come in

protected:
    void init() override;
    void onClear() override;

private:
    struct Cell { Ref<DisplayObject> widget; int row; };
    bool vertical() const { return direction() == ScrollDirection::vertical; }
    float extent() const { return vertical() ? cell_.height : cell_.width; }
    int cellsWanted() const;
    void layOut();
    void load(bool effect);
    void addCell(int row, bool effect);
    void show(Cell& cell, int row);
    void place(Cell& cell);
    void finishLoad();
    void recycle();
    Vec2 positionFor(int row, bool middle) const;
    void jump(int row, bool middle);

    Skin model_;
    Size cell_;
    Call<void(DisplayObject&, int)> fill_;
    std::vector<Cell> cells_;
    std::vector<Ref<DisplayObject>> spare_;
    int count_ = 0, limit_ = 0, jumpRow_ = 1, loaded_ = 0;
    float gap_ = 5, top_ = 5, bottom_ = 5;
    Vec2 across_;
    LoadEffect effect_ = LoadEffect::none;
    bool oneAFrame_ = false, loading_ = false, scrollsAfter_ = true, jumpAnimated_ = false;
    struct Wish { int value; bool flag; };
    std::optional<Wish> nextCount_, nextJump_;          // asked for while a load runs
    Ref<engine::Action> loadingAction_, watching_;
    Vec2 watchedFrom_;
};
