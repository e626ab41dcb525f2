#pragma once
// Fingers and keys on their way in. A listener that takes a finger's beginning gets its moves, and in any case its end:
// a lost focus, a closed window or another owner's wish cancels it. Each finger may have several listeners.

#include "platform/base/Geometry.h"
#include "platform/base/LiveList.h"

#include <map>
#include <optional>
#include <string>

namespace engine {

struct Finger {
    int id = 0;
    Vec2 at, delta;  // design units of the window; delta: since the move before
};

class TouchListener : public Counted {
public:
    virtual bool touchBegan(const Finger&) = 0;  // true: wants the rest of it
    virtual void touchMoved(const Finger&) {}
    virtual void touchEnded(const Finger&, bool /*cancelled*/) {}
};

enum class Key { none, back, enter, backspace, erase, left, right, up, down, home, end, debug };

class KeyListener : public Counted {
public:
    virtual bool keyPressed(Key) = 0;  // true: it was for this one, and nobody else hears of it
};

class Input {
public:
    void listen(Ref<TouchListener> listener) { touches_.add(std::move(listener)); }  // until it is cleared
    void listen(Ref<KeyListener> listener) { keys_.add(std::move(listener)); }       // the latest hears first

    void began(int id, Vec2 at);
    void moved(int id, Vec2 at);
    void ended(int id, Vec2 at, bool cancelled = false);
    void cancelAll();
    void pressed(Key);

    std::optional<Vec2> at(int id) const;  // where a finger is now, for whoever follows it each frame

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
