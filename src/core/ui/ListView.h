#pragma once
// A scrolled list of items, one after the other, each made from a model that the layout has inside the list's "inner".
//     auto row = list->insertItemModel();
// Positions count from 1; -1 is the last. Every change lays the list out anew; `later` leaves that to refresh(), after many.
// For rows that come from data, fill() of core/ui/Fill.h does it all.

#include "core/ui/ScrollView.h"

class ListView : public ScrollView {
public:
    explicit ListView(Skin skin);
    std::string_view uiType() const override { return "ListView"; }

    Ref<DisplayObject> insertItemModel(bool later = false, std::string_view model = {}, std::optional<int> position = {});
    Ref<DisplayObject> insertItemBySkin(const Skin& skin, bool later = false, std::optional<int> position = {});
    Ref<DisplayObject> insertItem(Ref<DisplayObject> item, bool later = false, std::optional<int> position = {});
    void removeItem(bool later = false, std::optional<int> position = {}, bool cleanup = true);
    void clearAllItems();                               // and a filling that is under way
    void setItemNum(int count, bool later = false, std::string_view model = {});
    void exchangeItem(int a, int b, bool later = false);

    const std::vector<Ref<DisplayObject>>& getItems() const { return items_; }
    DisplayObject* getItem(int position) const;
    int getItemNum() const { return int(items_.size()); }
    Skin model(std::string_view name = {}) const;       // the first one without a name

    void refresh();
    void setDirection(ScrollDirection direction) override;
    void setItemInterval(float gap, bool later = false);
    void setTopInterval(float gap, bool later = false);
    void setBottomInterval(float gap, bool later = false);

    void jumpToItem(int position);                      // into the middle
    void jumpToItemByAction(int position);
    void jumpToItemOffsetTop(int position);             // horizontal ones: to the left edge

    void setHideInvisible(bool on);                     // items out of sight aren't drawn
    void refreshVisbile();

    // A few items a frame: the callback adds one and tells whether there are more. `rate`: items a frame, 0.5 for every
    // second one.
    void frameLoad(Call<bool(ListView&)> addOne, double rate = 1);

protected:
    void init() override;
    void onClear() override;

private:
    std::size_t place(int position) const;              // from 0
    Vec2 centring(int position) const;
    void changed(bool later);

    std::vector<Skin> models_;
    std::vector<Ref<DisplayObject>> items_;
    float gap_ = 5, top_ = 5, bottom_ = 5;
    bool hides_ = false;
    std::optional<Vec2> seenFrom_;                      // the content's place at the last look for what is out of sight
    Ref<engine::Action> hiding_, filling_;
    int named_ = 0;
};
