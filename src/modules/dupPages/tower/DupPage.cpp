/*
 * Turns pages by moving three reused nodes inside a clipped area. createPage() puts the pager in
 * the model's place, but nothing is visible until jumpItem() sets a current page, and sliding is
 * refused before that. Both kinds of turn end in fillWindow(), and scroll events tell the owner
 * about the change.
 */
#include "modules/dupPages/tower/DupPage.h"

#include "modules/dupPages/PageParts.h"

static constexpr float slideSeconds = 0.3f;

Ref<DupPage> DupPage::createPage(Control& model, int count, DrawPage draw) {
    auto pager = create<DupPage>(count, std::move(draw));
    pager->setContentSize(model.getContentSize());
    pager->setPosition(model.getPosition());
    for (std::size_t i = 0; i < slotCount; ++i) {
        pager->slots_[i].node = pager->add(copyOf(model, "item" + std::to_string(i + 1)));
        pager->slots_[i].node->setVisible(false);
    }
    // Taken first, because the model has no parent once it is removed.
    Control& parent = *model.getParent();
    model.removeFromParent();
    return parent.add(pager);
}

Control* DupPage::getItem(int page) const {
    auto* slot = findIn(slots_, page, &Slot::page);
    return page == 0 || !slot ? nullptr : slot->node.get();
}

void DupPage::jumpItem(int page) {
    stopAllActions();
    isSliding_ = false;
    current_ = page >= 1 && page <= count_ ? page : 0;
    for (Slot& slot : slots_) {
        slot.page = 0;
        slot.node->setVisible(false);
    }
    if (current_ != 0) fillWindow();
    dispatch(Event::ScrollEvent{ScrollKind::mouseEndOrOut});
}

// A page always uses the same node, so a turn redraws one page at most.
void DupPage::fillWindow() {
    // With 10 pages the window starts at 1 for page 1, at 4 for page 5 and at 8 for page 10. With
    // 2 pages, max() keeps it from starting at 0.
    int first = std::max(1, std::min(current_ - 1, count_ - slotCount + 1));
    for (int page = first; page < first + slotCount && page <= count_; ++page) {
        Slot& slot = slots_[std::size_t((page - 1) % slotCount)];
        slot.node->stopAllActions();
        slot.node->setPosition(placeOf(page));
        slot.node->setVisible(true);
        if (slot.page != page) {
            slot.page = page;
            draw_(*slot.node, page);
        }
    }
}

void DupPage::jumpOnePageByAnima(int page) {
    int next = current_ + (page > current_) - (page < current_);
    if (isSliding_ || current_ == 0 || next == current_ || next < 1 || next > count_) return;
    isSliding_ = true;
    current_ = next;
    // current_ has already changed, so placeOf() gives the places after the turn.
    for (Slot& slot : slots_) slot.node->runAction(engine::moveTo(slideSeconds, placeOf(slot.page)));
    dispatch(Event::ScrollEvent{ScrollKind::mouseEndOrOut});
    delayCall([this] {
        fillWindow();
        isSliding_ = false;
        dispatch(Event::ScrollEvent{ScrollKind::end});
    }, slideSeconds);
}
