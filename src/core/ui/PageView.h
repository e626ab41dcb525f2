#pragma once
// Pages as large as the view, side by side: a swipe turns one page, a slow drag ends at the nearest. Pages count from
// 1. The layout's containers are the first pages, and the last one is also the model for added pages. Each page is a
// wrapper around its container: pages->unit(3)->getChild("page").

#include "core/base/Control.h"
#include "core/ui/Drag.h"

namespace Event {
// A page was reached. `p` is the position of the layer with all pages.
struct FlipUnitEvent {
    int currentUnit;
    Vec2 p;
};
}

class PageView : public Control {
public:
    explicit PageView(Skin skin);
    std::string_view uiType() const override { return "PageView"; }

    Control& addUnit(Skin record = nullptr);  // without a record: a copy of the model
    // By default the last page. The only page can't be removed
    void removeUnit(std::optional<int> page = {});
    void setUnitNum(int count, Skin record = nullptr);
    int unitNum() const { return int(pages_.size()); }
    int currentUnit() const { return current_; }
    Control* unit(int page) const;

    void selectUnit(int page, float seconds = 0.1f);
    void nextPage() { selectUnit(current_ + 1); }
    void prePage() { selectUnit(current_ - 1); }
    Vec2 getUnitsPos() const { return layer_->getPosition(); }
    void setUnitsPos(Vec2 position) { layer_->setPosition(position); }

    bool isGliding() const override;
    bool touch(TouchRecord&) override;

protected:
    void init() override;
    void onExit() override;
    void onClear() override;

private:
    Vec2 placeOf(int page) const;  // the layer's position that shows this page
    int nearest() const;           // the page nearest to the layer's position; may be out of range
    int clampedPage(int page) const { return std::clamp(page, 1, std::max(1, unitNum())); }
    void placePages();
    void follow(Vec2 point);
    void settle(Vec2 point);
    void flipTo(int page, float seconds);

    Ref<Control> layer_;
    std::vector<Ref<Control>> pages_;
    Skin model_;
    int current_ = 0;

    Drag drag_;
    Vec2 layerStart_;
    bool swiped_ = false;
};
