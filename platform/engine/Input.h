#pragma once
// A listener that accepts the beginning of a touch gets its movements, and always its end: the touch is cancelled if
// the window loses the focus, or if the same finger begins another. A touch may have several listeners.

#include "platform/base/Geometry.h"
#include "platform/base/LiveList.h"

#include <map>
#include <optional>
#include <string>

namespace engine {

struct Finger {
    int id = 0;
    Vec2 at, delta;  // design units of the window; delta: since the last event
};

class TouchListener : public Counted {
public:
    virtual bool touchBegan(const Finger&) = 0;  // true: it accepts the touch
    virtual void touchMoved(const Finger&) {}
    virtual void touchEnded(const Finger&, bool /*cancelled*/) {}
};

enum class Key { none, back, enter, backspace, erase, left, right, up, down, home, end, debug };

class KeyListener : public Counted {
public:
    virtual bool keyPressed(Key) = 0;  // true: it has handled the key, and no other listener gets it
};

class Input {
public:
    void listen(Ref<TouchListener> listener) { touches_.add(std::move(listener)); }  // until the listener is cleared
    void listen(Ref<KeyListener> listener) { keys_.add(std::move(listener)); }       // the latest is called first

    void began(int id, Vec2 at);
    void moved(int id, Vec2 at);
    void ended(int id, Vec2 at, bool cancelled = false);
    void cancelAll();
    void pressed(Key);

    std::optional<Vec2> at(int id) const;  // a finger's current position, to follow it in each frame

private:
    struct Held {
        Finger finger;
        std::vector<WeakRef<TouchListener>> takers;
    };
    LiveList<TouchListener> touches_;
    LiveList<KeyListener> keys_;
    std::map<int, Held> fingers_;
};

}  // namespace engine
