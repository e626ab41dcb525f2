#include "core/frames/PageHost.h"

Panel* PageHost::find(const std::string& key) const {
    auto found = pages_.find(key);
    return found == pages_.end() ? nullptr : found->second.get();
}

Panel* PageHost::show(const std::string& key, const PageKind& kind, const std::any& argument) {
    Ref<Panel> next = find(key);
    if (shown_ && shown_.get() != next.get()) hide();
    if (!kind) return nullptr;
    if (!next) {
        next = kind.make(loadLayout("ui/" + kind.layout));
        next->setName("page:" + key);
        pages_[key] = next;
        parent_.addChild(next, zOrder_);
    }
    next->setVisible(true);
    shown_ = next;
    next->show(argument, kind.show);
    return next->dead() ? nullptr : next.get();
}

void PageHost::hide() {
    Ref<Panel> page = shown_.get();
    shown_ = {};
    if (!page) return;
    page->setVisible(false);
    page->hide();
}
