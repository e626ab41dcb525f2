#pragma once
// Counts an event of the bus, for as long as it lives.

#include "core/base/EventDispatcher.h"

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
