#pragma once
// A panel at the left edge of the main screen, for an activity. The player can push it aside.

#include "core/base/Motion.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"

namespace Event {
struct FuncnoticeRefresh {};  // the free space at the left edge has changed
}

struct TraceNodes {
    const char *panel = "panel", *hide = "panel/btnHide", *show = "btnShow";
};

class TracePanel : public Panel {
public:
    explicit TracePanel(Skin skin = nullptr, TraceNodes nodes = {});
    void slide(bool in, Motion how = Motion::animated);
    bool isSlidIn() const { return in_; }

protected:
    void build() override;
    void initLayout() override;
    virtual void onSlide(Motion) {}  // for nodes that move with the panel

    Child<Control> panel;

private:
    Child<Button> btnHide, btnShow;
    bool in_ = true;
};
