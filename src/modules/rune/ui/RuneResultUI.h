#pragma once

#include "core/ui/Image.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/rune/Rune.h"

// A rune was inlaid: it appears in a flash of light and flies into its slot. The gain of power is shown after that. A
// tap starts the flight at once.
class RuneResultUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const RuneSlot& slot, Vec2 home);
    unsigned uiEffect() override { return kSnapshotBg | kTouch2Close; }
    bool maskLayerCb() override;

private:
    void onHide() override;
    void fly();

    Child<Control> top{this, "top"}, rune{this, "top/rune"};
    Child<ItemGrid> icon{this, "top/rune/icon"};
    Child<Image> name{this, "top/rune/name"};
    Child<DisplayObject> circle{this, "top/circle"};
    int pos_ = 0;
    Vec2 home_;
    bool isFlying_ = false;
};
