#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"

struct ItemRow;

// A narrow tab at the edge of a tip. A tap slides out a list of up to four ways to get the item. Tapping one of them
// goes there.
class GainWayUI : public Panel {
public:
    struct Host {
        Call<void()> onRowTapped = {};
        Call<void(bool opened)> onSlide = {};
    };

    using Panel::Panel;
    void onShow(const ItemRow& item, Host host);
    void standBeside(const DisplayObject& card);
    Control& body() const { return *ui; }  // for owners that move it

private:
    void build() override;
    void slide(bool open);

    Child<Control> ui{this, "ui"}, linkContainer{this, "ui/linkContainer"};
    Child<DisplayObject> ground{this, "ui/linkContainer/bg"};
    Child<Button> btnOpen{this, "ui/btnOpen"}, btnHide{this, "ui/linkContainer/btnHide"};
    Host host_;
};

namespace Item {

// A tip has one such panel. Each call updates it. nullptr: the item has no ways, so the panel is hidden.
GainWayUI* showGainWay(Panel& tip, const DisplayObject& card, int itemTId, GainWayUI::Host host = {});
void hideGainWay(Panel& tip);

}
