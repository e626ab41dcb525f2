#pragma once

#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "modules/mount/MountLogic.h"

// A growth line's attributes, and how much a later step adds.
class MountPropertyUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const PropertyList& list);
    void updateAttr(const LineAttributes& current, const LineAttributes* target, std::int64_t tempAttack);

private:
    struct Row;
    void build() override;
    void slideAway();

    Child<Control> property{this, "property"};
    Child<ListView> content{this, "property/content"};
    Child<Button> hide{this, "property/hide"};
};
