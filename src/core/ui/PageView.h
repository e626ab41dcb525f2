#pragma once
// Pages as large as the view, side by side: a swipe turns one, a slow drag settles on the nearest. Pages count from 1.
// Each container of the layout is one; the last of them is the model of those that are added. A page holds its content
// under the model's name: pages->unit(3)->getChild("page").

#include "core/base/Control.h"
#include "core/ui/Drag.h"

namespace Event {
// A page was reached; where the pages stand now.
struct FlipUnitEvent {
    int currentUnit;
    Vec2 p;
};
}

class PageView : public Control {
public:
    explicit PageView(Skin skin);
    std::string_view uiType() const override { return "PageView"; }

    Control& addUnit(Skin record = nullptr);        // the model when none is given
    void removeUnit(std::optional<int> page = {});  // the last one; those after it close up; one page stays
    void setUnitNum(int count, Skin record = nullptr);
    int unitNum() const { return int(pages_.size()); }
    int currentUnit() const { return current_; }
    Control* unit(int page) const;

    void selectUnit(int page, float seconds = 0.1f);
    void nextPage() { selectUnit(current_ + 1); }
    void prePage() { selectUnit(current_ - 1); }
    Vec2 getUnitsPos() const { return layer_->getPosition(); }
    void setUnitsPos(Vec2 position) { layer_->setPosition(position); }

    bool touch(TouchRecord&) override;

protected:
    void init() override;
    void onExit() override;
    void onClear() override;

private:
    Vec2 placeOf(int page) const;  // of the moving layer, to show it
    int nearest() const;           // may be none of those that there are
    int existing(int page) const { return std::clamp(page, 1, std::max(1, unitNum())); }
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
