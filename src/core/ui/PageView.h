#pragma once
// Pages as large as the view, side by side or one under the other: a swipe turns one, a slow drag settles on the nearest.
// Pages count from 1. Each "Container" of the layout is one; the last of them is the model of those that are added.

#include "core/base/Control.h"

class PageView;

namespace Event {
struct FlipUnitEvent { int currentUnit; };              // a page was reached
}

class PageView : public Control {
public:
    explicit PageView(Skin skin);
    std::string_view uiType() const override { return "PageView"; }

    Control& addUnit(Skin record = nullptr);            // the model when none is given
    void removeUnit();                                  // the last one; one page stays
    void setUnitNum(int count);
    int unitNum() const { return int(pages_.size()); }
    int currentUnit() const { return current_; }
    Control* unit(int page) const;

    void setVertical(bool vertical);
    void setEnabled(bool on) { enabled = on; }
    void selectUnit(int page, float seconds = 0.1f);
    void nextPage() { selectUnit(current_ + 1); }
    void prePage() { selectUnit(current_ - 1); }

    bool touch(TouchRecord&) override;

protected:
    void init() override;
    void onClear() override;

private:
    Vec2 placeOf(int page) const;                       // of the moving layer, to show it
    int nearest() const;
    void follow();
    void drag(Vec2 point);
    void settle(Vec2 point);
    void moveTo(int page, float seconds);

    Ref<Control> layer_;
    std::vector<Ref<Control>> pages_;
    Skin model_;
    int current_ = 0;
    bool vertical_ = false, swiped_ = false;
    std::optional<int> finger_;
    Vec2 start_, layerStart_;
    std::vector<Vec2> recent_;
    Ref<engine::Action> following_;
};
