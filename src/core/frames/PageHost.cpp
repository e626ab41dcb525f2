/*
 * Looks pages up by key, adds a missing one to the parent as a hidden child, and hides the shown
 * page before another takes its place.
 */
#include "core/frames/PageHost.h"

Panel* PageHost::find(const std::string& key) const { return findIn(pages_, key); }

Panel* PageHost::prepare(const std::string& key, const PageKind& kind) {
    if (Panel* built = find(key)) return built;
    Ref<Panel> page = kind.make(loadLayout("ui/" + kind.layout));
    page->setName("page:" + key);
    page->setVisible(false);
    parent_.addChild(page, zOrder_);
    pages_[key] = page;
    return page.get();
}

Panel* PageHost::show(const std::string& key, const PageKind& kind, const std::any& argument) {
    Ref<Panel> next = find(key);
    if (shown_ && shown_.get() != next.get()) hide();
    if (!kind || parent_.dead()) return nullptr;  // hiding the previous page may have closed the window
    next = prepare(key, kind);
    next->setVisible(true);
    shown_ = next;
    next->show(argument, kind.show);
    return next->dead() ? nullptr : next.get();
}

void PageHost::hide() {
    Ref<Panel> page = shown_.get();
    // Cleared before the page's own hide() runs, so code called from there finds no page shown and
    // a nested hide() does nothing.
    shown_ = {};
    if (!page) return;
    page->setVisible(false);
    page->hide();
}
