#pragma once
// A scrolled list in one direction. Its items are made from models, which the layout has inside the list's "inner".
// Positions count from 1. Every change updates the layout. With Refresh::later, call refresh() after the
// last change. To show data in rows, use fill() of core/ui/Fill.h.

#include "core/ui/ScrollView.h"

enum class Refresh : bool { now, later };

class ListView : public ScrollView {
public:
    using Position = std::optional<int>;  // none: at the end
    static constexpr float ITEM_INTERVAL = 5, TOP_INTERVAL = 5, BOTTOM_INTERVAL = 5;

    using ScrollView::ScrollView;
    std::string_view uiType() const override { return "ListView"; }

    Ref<DisplayObject> insertItemModel(Refresh when = Refresh::now, std::string_view model = {},
                                       Position position = {});
    Ref<DisplayObject> insertItemBySkin(const Skin& skin, Refresh when = Refresh::now, Position position = {});
    Ref<DisplayObject> insertItem(Ref<DisplayObject> item, Refresh when = Refresh::now, Position position = {});
    void removeItem(Refresh when = Refresh::now, Position position = {});
    void clearAllItems();                              // also ends a running frameLoad()
    void removeAllItems(Refresh when = Refresh::now);  // also removes all other nodes from the content
    void setItemNum(int count, Refresh when = Refresh::now, std::string_view model = {}, Position position = {});
    void setItemNumBySkin(int count, Refresh when, const Skin& skin, Position position = {});

    const std::vector<Ref<DisplayObject>>& getItems() const { return items_; }
    DisplayObject* getItem(int position) const;
    int getItemNum() const { return int(items_.size()); }
    Skin model(std::string_view name = {}) const;  // without a name: the first

    void refresh();
    void setDirection(ScrollDirection direction) override { setDirection(direction, Refresh::now); }
    void setDirection(ScrollDirection direction, Refresh when);
    void setItemInterval(float gap, Refresh when = Refresh::now);
    void setTopInterval(float gap, Refresh when = Refresh::now);
    void setBottomInterval(float gap, Refresh when = Refresh::now);

    void jumpToItem(int position);  // scrolls the item to the middle
    void jumpToItemByAction(int position);
    void jumpToItemOffsetTop(int position);  // scrolls the item to the left edge; vertical lists ignore the call

    void setHideInvisible(bool on);  // hides items outside the view
    void refreshVisbile();

    // Adds one item per frame: the callback adds it, and returns whether there are more. With a `rate` of 0.5, items
    // come every second frame. A Scope that owns the result also ends the filling.
    Ref<Counted> frameLoad(Call<bool(ListView&)> addOne, double rate = 1, bool firstAtOnce = false);
    void stopFrameLoad() { stopAction(std::exchange(filling_, nullptr)); }

protected:
    void createContent() override { models_ = innerRecords(); }
    void innerMoved() override { refreshVisbile(); }
    void onClear() override;

private:
    std::size_t indexOf(int position) const;
    Vec2 centring(int position) const;

    std::vector<Skin> models_;
    std::vector<Ref<DisplayObject>> items_;
    float gap_ = ITEM_INTERVAL, top_ = TOP_INTERVAL, bottom_ = BOTTOM_INTERVAL;
    bool hidesInvisible_ = false;
    Ref<engine::Action> filling_;
    int temporaryNames_ = 0;
};
