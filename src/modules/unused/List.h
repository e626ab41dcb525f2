#pragma once
// The older list; new screens use ListView or TableView. In its layout, the container is copied for each item, and the
// image is the background. Positions count from 1.

#include "core/base/Control.h"
#include "core/ui/Drag.h"

class List : public Control {
public:
    enum Direction { UI_LIST_HORIZONTAL, UI_LIST_VERTICAL };
    // left: towards the start; in a vertical list away from it
    enum Page { UI_LIST_PAGE_LEFT = 1, UI_LIST_PAGE_RIGHT = -1 };

    explicit List(Skin skin);
    std::string_view uiType() const override { return "List"; }

    int addItem(Ref<Control> item = nullptr, std::optional<int> position = {});  // returns its position
    Control& insertItem() { return *getItemByNum(addItem()); }
    void removeItem(std::optional<int> position = {});   // the last one by default; the list goes back to its start
    void removeBackItem(std::optional<int> first = {});  // from `first` on; the list stays where it is
    void removeAllItem();
    void setItemNum(int count);

    int getItemCount() const { return int(items_.size()); }
    Control* getItemByNum(int position) const;
    DisplayObject* getItem(int position, std::string_view child) const;
    const Skin& getItemSkin() const { return model_; }

    void setEnabled(bool on) { enabled = on; }
    void setBgVisible(bool on);
    // Before the first item is added.
    void setDirection(Direction direction) {
        vertical_ = direction == UI_LIST_VERTICAL;
        layOut(true);
    }
    void setBtwSpace(float gap) {
        gap_ = gap;
        layOut(true);
    }
    void setTopSpace(float margin) {
        margin_ = margin;
        layOut(true);
    }
    void setContentSize(Size size) override;

    void showBottom();
    void turnPage(Page way = UI_LIST_PAGE_LEFT, int count = 1);
    void showTopItem(int position);  // a vertical list must be at its start; a horizontal list centres the item
    Vec2 getItemsPos() const { return moveNode_->getPosition(); }
    void setItemsPos(Vec2 position) { moveNode_->setPosition(position); }

    bool touch(TouchRecord&) override;

protected:
    void init() override;
    void onExit() override;
    void onClear() override;

private:
    float along(Vec2 point) const { return vertical_ ? point.y : point.x; }
    Vec2 at(float along) const;       // moveNode_'s position, with `along` as the coordinate in the list's direction
    float inside(float place) const;  // the nearest position that shows nothing beyond the ends
    void layOut(bool toTheStart);
    void takeOut(int position);
    void slide(float to, float seconds);
    void follow(Vec2 point);
    void release(Vec2 point);

    Skin model_;
    Ref<Control> moveNode_;
    WeakRef<DisplayObject> listBg_;
    std::vector<Ref<Control>> items_;
    bool vertical_ = true, isScrollable_ = false;
    float margin_ = 5, gap_ = 5;
    float min_ = 0;  // moveNode_ moves between min_ and 0

    Drag drag_;
    float nodeAnchor_ = 0, fingerAnchor_ = 0;  // the positions when the drag or the rubber band began
    bool banded_ = false, swiped_ = false;
};
