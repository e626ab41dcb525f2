/*
 * Hands touches and keys to listeners, and remembers for each finger its position and the
 * listeners that accepted its touch. began() finds these takers; moved() and ended() tell only
 * them. A listener may change Input while it is being called, so the calls use copies and weak
 * references instead of entries of fingers_.
 */
#include "platform/engine/Input.h"

#include "platform/base/Errors.h"

namespace engine {

static constexpr bool cancelled = true;

static void tellEnd(const Finger& finger, const std::vector<WeakRef<TouchListener>>& takers, bool isCancelled) {
    for (auto& taker : takers)
        guarded("touch", [&] {
            if (taker) taker->touchEnded(finger, isCancelled);
        });
}

void Input::began(int id, Vec2 at) {
    if (fingers_.contains(id)) ended(id, at, cancelled);  // the end of this finger's last touch wasn't reported
    Held held{{id, at, {}}, {}};
    // Stored before the listeners are asked, so that at() and cancelAll() already know the finger
    // during touchBegan().
    fingers_[id] = held;
    touches_.each([&](TouchListener& listener) {
        guarded("touch", [&] {
            if (listener.touchBegan(held.finger)) held.takers.push_back(&listener);
        });
    });
    // A listener may have cancelled all touches.
    auto* found = findIn(fingers_, id);
    // The stored entry had no takers yet, so whoever ended the touch told nobody; those who
    // accepted it learn it here.
    if (!found) return tellEnd(held.finger, held.takers, cancelled);
    found->takers = held.takers;
}

void Input::moved(int id, Vec2 at) {
    auto* found = findIn(fingers_, id);
    if (!found) return;
    Finger& finger = found->finger;
    finger = {id, at, at - finger.at};
    Held held = *found;
    for (auto& taker : held.takers)
        guarded("touch", [&] {
            if (taker) taker->touchMoved(held.finger);
        });
}

void Input::ended(int id, Vec2 at, bool isCancelled) {
    auto found = fingers_.find(id);
    if (found == fingers_.end()) return;
    Held held = std::move(found->second);
    // Removed before the takers are told, so a nested call can't end the same touch twice.
    fingers_.erase(found);
    held.finger = {id, at, at - held.finger.at};
    tellEnd(held.finger, held.takers, isCancelled);
}

std::optional<Vec2> Input::at(int id) const {
    auto* found = findIn(fingers_, id);
    return found ? std::optional(found->finger.at) : std::nullopt;
}

void Input::cancelAll() {
    while (!fingers_.empty()) ended(fingers_.begin()->first, fingers_.begin()->second.finger.at, cancelled);
}

void Input::pressed(Key key) {
    bool taken = false;
    std::vector<Ref<KeyListener>> listeners;
    keys_.each([&](KeyListener& listener) { listeners.push_back(&listener); });
    for (std::size_t i = listeners.size(); i-- > 0 && !taken;) {
        // An earlier listener may have cleared this one since the list was copied.
        if (!listeners[i]->dead()) guarded("key", [&] { taken = listeners[i]->keyPressed(key); });
    }
}

}  // namespace engine
