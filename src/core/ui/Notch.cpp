/*
 * Stores the notch's side in one shared value and works out from it how far nodes must move.
 * Setting the side only stores it and dispatches an event; nodes move when an adjust function is
 * called.
 */
#include "core/ui/Notch.h"

#include "core/Kept.h"

static constexpr float notchWidth = 44;

struct NotchSide {
    Notch side = Notch::None;
};
struct NotchShift {
    Vec2 by;
};

static Notch& notch() { return kept<NotchSide>().side; }

void setNotch(Notch side) {
    notch() = side;
    eventBus().dispatch(Event::IosOrientationChangedEvent{});
}

Vec2 notchShift(Notch edge, NotchOffset offset) {
    Notch side = notch();
    Vec2 by;
    // With the notch at the left and x1 = 6, a node at the left edge moves by 44 + 6 = 50, and one
    // at the right edge by 6 only.
    if (side == edge) by.x = edge == Notch::Left ? notchWidth : -notchWidth;
    if (side == Notch::Left) by += Vec2{offset.x1, offset.y1};
    if (side == Notch::Right) by += Vec2{offset.x2, offset.y2};
    return by;
}

static void shift(const std::vector<NotchNode>& nodes, Notch edge) {
    for (auto& [node, offset] : nodes) {
        Vec2 by = notchShift(edge, offset);
        // Only the difference to the last shift is applied: from 44 to 0 moves the home by -44,
        // and a repeated call by 0.
        Vec2 before = std::exchange(node->ext<NotchShift>().by, by);
        node->moveHome(by - before);
    }
}

void adjustUIForIphoneX(const std::vector<NotchNode>& left, const std::vector<NotchNode>& right) {
    shift(left, Notch::Left);
    shift(right, Notch::Right);
}

void adjustNotch(Panel& screen) {
    std::vector<NotchNode> left, right;
    screen.eachChild([&](DisplayObject& part) {
        if (part.edge() == DisplayObject::Edge::left) left.push_back({&part});
        if (part.edge() == DisplayObject::Edge::right) right.push_back({&part});
    });
    adjustUIForIphoneX(left, right);
}
