/*
 * Keeps a list of listeners for each event type and passes events to them as untyped pointers,
 * which the header's TypedListener casts back.
 */
#include "core/base/EventDispatcher.h"

#include "platform/base/Errors.h"

EventDispatcher::Channel* EventDispatcher::channel(int type) const { return findIn(channels_, type); }

void EventDispatcher::add(Scope& scope, int type, const Ref<Listener>& listener) {
    auto& listeners = channels_[type];
    if (!listeners) listeners = std::make_unique<Channel>();
    listeners->each([](Listener&) {});  // removes ended listeners, for events that are rarely dispatched
    listeners->add(listener);
    scope.add(listener);
}

void EventDispatcher::tell(int type, const void* event, std::string_view name) {
    Channel* listeners = channel(type);
    if (listeners) listeners->each([&](Listener& listener) { guarded(name, [&] { listener.hear(event); }); });
}

// The emptied channels stay in the map, since a listener may call this while tell() is walking one
// of them.
void EventDispatcher::removeAllListeners() {
    for (auto& [type, listeners] : channels_) listeners->each([](Listener& listener) { listener.clear(); });
}
