/*
 * Slides the panel and its show button in opposite directions, so that one is in view while the
 * other is pushed off; in_ keeps the state across layouts.
 */
#include "core/frames/TracePanel.h"

#include "core/ui/Motions.h"

TracePanel::TracePanel(Skin skin, TraceNodes nodes)
    : Panel(std::move(skin)), panel(this, nodes.panel), btnHide(this, nodes.hide), btnShow(this, nodes.show) {}

void TracePanel::build() {
    panel->isClickThrough = true;  // the panel's box is larger than its background
    btnHide->onClick = [this] { slide(false); };
    btnShow->onClick = [this] { slide(true); };
}

void TracePanel::initLayout() {
    Panel::initLayout();
    eachChild([](DisplayObject& part) { part.anchorToLeftTop(); });
    // Places the nodes for the current state at once, so that a panel pushed aside stays aside
    // after a new layout.
    slide(in_, Motion::none);
}

void TracePanel::slide(bool in, Motion how) {
    in_ = in;
    traceAction(*panel, in, panel->home().x + panel->getSkin()->width, how);
    traceAction(*btnShow, !in, btnShow->home().x + btnShow->getSkin()->width, how);
    onSlide(how);
    eventBus().dispatch(Event::FuncnoticeRefresh{});
}
