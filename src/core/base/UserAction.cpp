/*
 * Tracks which tap the running code belongs to and limits its spending.
 */
#include "core/base/UserAction.h"

#include "core/base/EventDispatcher.h"

std::shared_ptr<UserAction::Tap> UserAction::tapOfNow() {
    return now_.isByPlayer && !now_.tap ? std::make_shared<Tap>(interruptions_) : now_.tap;
}

bool UserAction::trySpend() {
    const std::shared_ptr<Tap>& tap = now_.tap;
    // The first spending sets hasSpent; later ones pass only while the interruption count is
    // unchanged.
    return now_.isByPlayer && (!tap || !std::exchange(tap->hasSpent, true) || tap->interruptions == interruptions_);
}

void UserAction::interrupt(int why) {
    ++interruptions_;
    eventBus().dispatch(Event::RunsEnd{why});
}
