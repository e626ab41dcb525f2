#include "core/ui/Notch.h"

#include "core/Kept.h"
#include "core/base/Stage.h"

static constexpr float notchWidth = 44;

struct NotchSide {
    Notch side = Notch::None;
};
// Of a node, at present.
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
    if (side == edge) by.x = edge == Notch::Left ? notchWidth : -notchWidth;
    if (side == Notch::Left) by += Vec2{offset.x1, offset.y1};
    if (side == Notch::Right) by += Vec2{offset.x2, offset.y2};
    return by;
}

static void shift(const std::vector<NotchNode>& nodes, Notch edge) {
    for (auto& [node, offset] : nodes) {
        Vec2 by = notchShift(edge, offset);
        Vec2 before = std::exchange(node->ext<NotchShift>().by, by);
        node->setPosition(node->getPosition() + by - before);
    }
}

void adjustUIForIphoneX(const std::vector<NotchNode>& left, const std::vector<NotchNode>& right) {
    shift(left, Notch::Left);
    shift(right, Notch::Right);
}

// A screen slides in to its place; so its shift starts from there and not from where it stands.
void adjustNotch(Panel& screen) {
    Vec2& by = screen.ext<NotchShift>().by;
    if (notch() == Notch::None && by == Vec2{}) return;
    by = {};
    screen.setPosition(stage().width() * screen.getAnchorPoint().x, stage().height() * screen.getAnchorPoint().y);
    adjustUIForIphoneX({{&screen}});
}
