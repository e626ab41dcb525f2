#pragma once
// What an activity shows at the left edge of the main screen, and the player can push aside. Its layout has the nodes
// "panel", "panel/btnHide" and "btnShow".

#include "core/base/Panel.h"
#include "core/ui/Button.h"

namespace Event {
struct FuncnoticeRefresh {};  // the room at the left edge has changed
}

class TracePanel : public Panel {
public:
    using Panel::Panel;
    void slide(bool in, bool animated = true);
    bool isSlidIn() const { return in_; }

protected:
    void build() override;
    void initLayout() override;

    Child<Control> panel{this, "panel"};

private:
    Child<Button> btnHide{this, "panel/btnHide"}, btnShow{this, "btnShow"};
    Vec2 panelHome_, buttonHome_;
    bool in_ = true;
};
