#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// All worn runes, with the current and highest value of each attribute.
class RuneOverView : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return kSnapshotBg | kTouch2Close; }

private:
    void onHide() override;
    void refresh();

    Child<Label> tipslabel{this, "tips/tipslabel"};
    Child<ListView> pglist{this, "tips/pglist"};
};
