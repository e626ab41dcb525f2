/*
 * Turns the stored behaviour into events that switch the main screen's signs on or off.
 */
#include "qkgame/view/scene/util/BehaviorState.h"

#include "core/base/EventDispatcher.h"
#include "qkgame/MainUIEvents.h"

void BehaviorState::refreshStateView() const {
    using enum StateConsts::BehaviorType;
    // A kind switches on its own sign and leaves the others alone. Only None sends the false
    // events, so going from AutoPath straight to Convoy doesn't switch the first sign off.
    switch (state_) {
    case OnHook: return eventBus().dispatch(Event::MainUIOnHookEffect{true});
    case FlyShose: return eventBus().dispatch(Event::MainUIFlyMapEffect{true});
    case AutoPath: return eventBus().dispatch(Event::MainUIAutoFindPathEffect{true});
    case Convoy: return eventBus().dispatch(Event::MainUIConvoyEffect{true});
    case None:
        eventBus().dispatch(Event::MainUIAutoFindPathEffect{false});
        eventBus().dispatch(Event::MainUIConvoyEffect{false});
        eventBus().dispatch(Event::MainUIFlyMapEffect{false});
        eventBus().dispatch(Event::MainUIOnHookEffect{false});
    }
}
