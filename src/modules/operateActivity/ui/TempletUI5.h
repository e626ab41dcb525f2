#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/item/AwardList.h"
#include "protocol/AreaDefine.h"

// Items that can be found for a limited time, and links to one or two places for them.
class TempletUI5 : public Panel {
public:
    using Panel::Panel;
    void onShow(int activity);

private:
    void showItems(const Awards& items);
    void showAreas(const std::vector<AreaDefine>& areas);

    Child<Image> bg{this, "bg"};
    Child<Label> rtcd{this, "rtcd"};
    Child<Button> btnGift{this, "btnGift"};  // opens the first item's tip
    // groups for one, two and three items, and for one and two links
    Child<Control> item1{this, "item1"}, item2{this, "item2"}, item3{this, "item3"};
    Child<Control> sysp1{this, "sysp1"}, sysp2{this, "sysp2"};
};
