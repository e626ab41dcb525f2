#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/swordpool/SwordPoolInfo.h"

class SwordPoolPage;

// The bar of today's activity points, and the five boxes that they open.
class PoolBoxes : public Bound {
public:
    explicit PoolBoxes(SwordPoolPage& page) : page_(page) {}
    void build();
    void refresh(bool animated);
    void guide();  // an arrow at the first box that can be taken
    void closeContents();

private:
    Control& box(int id) const;
    void onBox(const PoolBoxRow& row);
    void take(const PoolBoxRow& row);
    void showExtra(const PoolBoxRow& row, Control& place);

    Child<Control> bottom{this, "bottom"}, preshow3{this, "preshow3"}, preshow5{this, "preshow5"};
    Child<Label> lblNumber{this, "bottom/liveness/lblNumber"};
    Child<Progress> progress{this, "bottom/bar/progress"};
    SwordPoolPage& page_;
    bool showsContents_ = false;  // the pop-up for awards shows the contents of a box
};
