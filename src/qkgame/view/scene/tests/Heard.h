#pragma once
// Counts how often an event is sent on the bus while this object exists.

#include "core/base/EventDispatcher.h"

#include <optional>

template <class E> struct Heard {
    Heard() {
        eventBus().listen<E>(scope, [this](const E& event) {
            ++count;
            last = event;
        });
    }
    int count = 0;
    std::optional<E> last;
    Scope scope;
};
