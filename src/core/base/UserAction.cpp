#include "core/base/UserAction.h"

#include "core/base/EventDispatcher.h"

std::shared_ptr<UserAction::Tap> UserAction::tapOfNow() {
    return now_.isHis && !now_.tap ? std::make_shared<Tap>(turn_) : now_.tap;
}

bool UserAction::maySpend() {
    const std::shared_ptr<Tap>& tap = now_.tap;
    return now_.isHis && (!tap || !std::exchange(tap->hasSpent, true) || tap->turn == turn_);
}

void UserAction::interrupt(int why) {
    ++turn_;
    eventBus().dispatch(Event::RunsEnd{why});
}
