/*
 * Plays short scale animations on a node and remembers, in a record attached to the node, the size
 * to come back to. A new animation first stops the running one, then goes on from the scale the
 * node has at that moment, towards a target computed from the remembered size.
 */
#include "core/ui/Bounce.h"

using namespace engine;

namespace {

struct Bounce {
    Ref<Action> running;
    std::optional<float> usualScale;  // set while the node bounces
};

}

// Returns the node's usual scale.
static float stopRunning(DisplayObject& node) {
    Bounce& bounce = node.ext<Bounce>();
    node.stopAction(std::exchange(bounce.running, nullptr));
    // Taken only if no bounce is under way. Otherwise a tap during a shrink would make, say, 0.88
    // the usual size, and the node would get smaller with each quick tap.
    if (!bounce.usualScale) bounce.usualScale = node.getScale();
    return *bounce.usualScale;
}

static void run(DisplayObject& node, std::vector<Ref<Action>> steps, Call<void()> onEnd) {
    steps.push_back(call([&node, onEnd] {
        // Forgotten before onEnd runs, so that a scale set there counts as the usual one for the
        // next bounce.
        node.ext<Bounce>().usualScale.reset();
        if (onEnd) onEnd();
    }));
    node.ext<Bounce>().running = node.runAction(sequence(std::move(steps)));
}

void bubbleTouchStart(DisplayObject& node) {
    float usual = stopRunning(node);
    node.ext<Bounce>().running = node.runAction(scaleTo(0.08f, usual * 0.88f));
}

void bubbleTouchEnd(DisplayObject& node) {
    float usual = stopRunning(node);
    run(node, {eased(Ease::backOut, scaleTo(0.15f, usual))}, {});
}

void bubbleClick(DisplayObject& node, Call<void()> onEnd) {
    float usual = stopRunning(node);
    run(node, {scaleTo(0.06f, usual * 0.88f), eased(Ease::backOut, scaleTo(0.18f, usual))}, std::move(onEnd));
}

void stopBubble(DisplayObject& node) {
    Bounce& bounce = node.ext<Bounce>();
    node.stopAction(std::exchange(bounce.running, nullptr));
    if (auto usual = std::exchange(bounce.usualScale, {})) node.setScale(*usual);
}
