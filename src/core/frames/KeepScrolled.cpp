/*
 * Records the upper left corner of the content of each visible scroll view in a window, nested
 * ones too, and puts it back after a refresh.
 */
#include "core/frames/KeepScrolled.h"

#include "core/ui/ScrollView.h"

namespace {

struct ScrolledView {
    WeakRef<ScrollView> view;
    Vec2 start;  // where the content's upper left corner is
};

}

static void gather(Control& around, std::vector<ScrolledView>& views) {
    around.eachChild([&views](DisplayObject& child) {
        auto* control = dynamic_cast<Control*>(&child);
        if (!control || !control->isVisible()) return;
        if (auto* view = dynamic_cast<ScrollView*>(control)) {
            Rect content = view->inner().getBoundingBox();
            views.push_back({WeakRef<ScrollView>(view), {content.x, content.maxY()}});
        }
        gather(*control, views);
    });
}

void keepScrolled(Control& window, const Call<void()>& refresh) {
    std::vector<ScrolledView> views;
    gather(window, views);
    refresh();
    for (const ScrolledView& one : views) {
        // The position is the lower edge: with the top at 300, content growing from 500 to 600
        // moves from -200 to -300.
        if (one.view) one.view->setInnerPosition(one.start - Vec2{0, one.view->inner().getContentSize().height});
    }
}
