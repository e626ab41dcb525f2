#include "core/base/EventDispatcher.h"

#include "platform/base/Errors.h"

void EventDispatcher::removeAllListeners() {
    for (auto& [event, channel] : channels_) {
        channel->each([](Listener& listener) { listener.clear(); });
    }
}

void EventDispatcher::call(Listener& listener, const void* event, std::string_view name) {
    guarded(name, [&] { listener.hear(event); });
}
