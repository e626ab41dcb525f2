/*
 * Turns each raw finger touch into a MultiTouchEvent dispatched on the layer, with the finger's
 * current position and the one where it began. The listener lives from onEnter to onExit. Its map
 * from finger id to first position gains an entry when a touch begins and loses it when the touch
 * ends.
 */
#include "modules/unused/MultipleTouchLayer.h"

#include "core/Platform.h"
#include "platform/engine/Input.h"

namespace {

struct AllFingers final : engine::TouchListener {
    explicit AllFingers(MultipleTouchLayer* layer) : layer(layer) {}
    bool touchBegan(const engine::Finger& finger) override {
        began[finger.id] = finger.at;
        tell(TouchPhase::began, finger);
        return true;
    }
    void touchMoved(const engine::Finger& finger) override { tell(TouchPhase::moved, finger); }
    void touchEnded(const engine::Finger& finger, bool cancelled) override {
        // Dispatches before the erase, since tell looks up the first position in began.
        tell(TouchPhase::ended, finger, cancelled);
        began.erase(finger.id);
    }
    void tell(TouchPhase phase, const engine::Finger& finger, bool cancelled = false) {
        if (layer) layer->dispatch(Event::MultiTouchEvent{phase, finger.id, finger.at, began[finger.id], cancelled});
    }
    WeakRef<MultipleTouchLayer> layer;
    std::map<int, Vec2> began;
};

}

MultipleTouchLayer::MultipleTouchLayer(std::string name) {
    setName(std::move(name));
    isClickThrough = true;
}

void MultipleTouchLayer::onEnter() {
    fingers_ = make<AllFingers>(this);
    input().listen(fingers_);
}

void MultipleTouchLayer::onExit() {
    if (fingers_) std::exchange(fingers_, nullptr)->clear();
}
