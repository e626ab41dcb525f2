/*
 * Lends out labels from the front of a queue and takes them back at its end, reset, so that the
 * label which has waited longest goes out first.
 */
#include "core/ui/LabelPool.h"

#include "core/Kept.h"

LabelPool& labelPool() { return kept<LabelPool>(); }

void LabelPool::init() {
    for (std::size_t i = 0; i < madeAhead; ++i) waiting_.push_back(create<Label>());
}

Ref<Label> LabelPool::getOneLabel() {
    while (!waiting_.empty()) {
        Ref<Label> label = std::move(waiting_.front());
        waiting_.pop_front();
        if (!label->dead()) return label;
    }
    return create<Label>();
}

void LabelPool::returnOneLabel(Label* given) {
    Ref<Label> label = given;
    if (!label || label->dead()) return;
    label->detach();
    label->events().removeAllListeners();
    label->stopAllActions();
    // Already detached, a surplus label is simply not kept. One returned twice must not wait
    // twice, or two users would get it.
    if (waiting_.size() >= maxKept || contains(waiting_, label)) return;
    label->disableStroke();
    label->removeUnderline();
    label->setEffect();
    label->setColor(Color::WHITE);
    waiting_.push_back(label);
}
