/*
 * Keeps the waits by name and shows one common sign while at least one of them is due. Each change
 * to the map is followed by refresh(), which creates or clears the sign to match.
 */
#include "core/dialogs/WaittingUI.h"

#include "core/Layouts.h"
#include "core/Platform.h"
#include "core/base/Timers.h"

void WaittingUI::add(const std::string& who, Waiting waiting) {
    Entry& entry = waiting_[who];
    entry.timers = std::make_unique<Scope>();  // ends the timers of an earlier wait
    entry.waiting = waiting;
    // Without a delay, the refresh() at the end shows the sign within this same call.
    entry.due = waiting.delay <= 0;
    if (!entry.due) {
        timers().after(*entry.timers, waiting.delay, [this, who] {
            waiting_[who].due = true;
            refresh();
        });
    }
    if (waiting.timeout > 0) {
        // `run` is a copy, because remove() destroys the entry before the callback is called.
        timers().after(*entry.timers, waiting.timeout, [this, who, run = waiting.onTimeout] {
            remove(who);
            run();
        });
    }
    refresh();
}

void WaittingUI::remove(const std::string& who) {
    auto gone = waiting_.extract(who);  // destroyed last, as one of its own timers may have called this
    refresh();
}

void WaittingUI::removePackets() {
    std::erase_if(waiting_, [](const auto& entry) { return entry.second.waiting.isForPacket; });
    refresh();
}

void WaittingUI::clear() {
    waiting_.clear();
    refresh();
}

void WaittingUI::refresh() {
    bool show = std::ranges::any_of(waiting_, [](auto& entry) { return entry.second.due; });
    if (!show && sign_) sign_->clear();
    // One sign serves all waits. Without a layer nothing is shown, but the waits and their
    // timeouts go on.
    if (!show || sign_ || !layer_) return;
    auto sign = make<Panel>(loadLayout("ui/common/WaittingUISkin"));
    sign->setName("WaittingUI");
    sign->isClickThrough = false;  // blocks all touches
    layer_->addChild(sign, 50);
    if (DisplayObject* wheel = sign->find("wait")) {
        wheel->setAnchorPointInplace(0.5f, 0.5f);
        wheel->runAction(engine::repeatForever(engine::rotateBy(1.2f, 360)));
    }
    sign_ = sign;
}
