#pragma once
// Rarely needed actions, kept out of Action.h, which nearly every source file reads.

#include "platform/engine/Action.h"
#include "platform/engine/Node.h"

namespace engine {

Ref<Tween> jumpTo(float seconds, Vec2 to, float height, int jumps = 1);  // moves in arcs over the straight line
// Moves from the first point to the last. Each section takes the same time. Tension 0 is round, 1 has corners.
Ref<Tween> splineTo(float seconds, std::vector<Vec2> points, float tension = 0);
Ref<Tween> scaleBy(float seconds, float factor);

// `read(node)` returns the start value each time the tween begins. `set(node, start, part)` sets the value for
// the progress `part`, from 0 to 1; some eases overshoot. The tween allocates no memory while it runs.
template <class Read, class Set> Ref<Tween> tween(float seconds, Read read, Set set) {
    struct Begun {
        Node* node = nullptr;
        std::invoke_result_t<Read, Node&> from{};
    };
    auto begun = std::make_shared<Begun>();
    Tween::Setter setter = [begun, set = std::move(set)](float part) { set(*begun->node, begun->from, part); };
    return make<Tween>(seconds, [begun, read, setter](Node& node) {
        *begun = {&node, read(node)};
        return setter;
    });
}

}  // namespace engine
