/*
 * Attaches tap data to nodes and searches a layer for the front-most match. The setters create the
 * extra child when it is first needed; the search walks the tree from front to back and converts
 * the point into each node's space on the way down.
 */
#include "platform/zr/HitTest.h"

#include <limits>
#include <typeinfo>

namespace zr {

using engine::Node;

namespace {

// Stored as the node's first child, so that nodes without it need no memory for it.
struct CheckInfo final : Node {
    int id = 0;
    unsigned mask = 0;
    Rect rect;
};

CheckInfo* infoOf(const Node& node) {
    if (node.nodes().empty()) return nullptr;
    Node& first = *node.nodes().front();
    return typeid(first) == typeid(CheckInfo) ? static_cast<CheckInfo*>(&first) : nullptr;
}

CheckInfo& getOrAddInfo(Node& node) {
    // The lowest possible order keeps it the first child, the only place where infoOf() looks.
    if (!infoOf(node)) node.addNode(make<CheckInfo>(), std::numeric_limits<int>::min());
    return *infoOf(node);
}

int hitBelow(const Node& parent, Vec2 point, unsigned mask) {  // `point` is in the parent's space
    for (auto child = parent.nodes().rbegin(); child != parent.nodes().rend(); ++child) {
        const Node& node = **child;
        // A node without children can't have a CheckInfo either, and a scale of 0 has no inverse.
        if (!node.isVisible() || node.nodes().empty() || node.getScaleX() == 0 || node.getScaleY() == 0) continue;
        Vec2 inside = node.toParent().inverse()(point);
        // Children come before their parent's own rectangle, and may be hit outside it.
        if (int id = hitBelow(node, inside, mask)) return id;
        const CheckInfo* info = infoOf(node);
        if (info && info->id && (info->mask & mask) && !info->rect.empty() && info->rect.contains(inside))
            return info->id;
    }
    return 0;
}

}  // namespace

void setCheckIDAndMask(Node& node, int id, unsigned mask) {
    CheckInfo& info = getOrAddInfo(node);
    info.id = id;
    info.mask = mask;
}

void setCheckRect(Node& node, const Rect& rect) { getOrAddInfo(node).rect = rect; }

Rect getCheckRect(const Node& node) {
    const CheckInfo* info = infoOf(node);
    return info ? info->rect : Rect{};
}

void resetCheckInfo(Node& node) {
    if (Ref<Node> info = infoOf(node)) info->clear();
}

int checkForChildren(const Node& layer, Vec2 screenPoint, unsigned mask) {
    return layer.isShown() ? hitBelow(layer, layer.convertToNodeSpace(screenPoint), mask) : 0;
}

}
