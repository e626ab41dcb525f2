#pragma once
// Things that the player is offered to use on the spot.

#include "core/base/EventDispatcher.h"
#include "protocol/BagProtocol.h"

namespace Event {
// For the pop-up; `force`: also unusual ones.
struct FastUseOffer {
    std::vector<BagUnit> units;
    bool force;
};
}

inline void openFastUseUI(std::vector<BagUnit> units, bool force = false) {
    if (!units.empty()) eventBus().dispatch(Event::FastUseOffer{std::move(units), force});
}
