/*
 * Chooses the side of a widget on which an arrow with its words does the least harm. clearSide()
 * finds the widget's outermost panel, then gives each side a score: the area of neighbours under
 * the arrow's rectangle, plus a heavier share for what sticks out of the panel's room, divided by
 * the arrow's own area. All rectangles are compared in world space, so nesting and scaling of the
 * nodes don't matter. Nothing is kept between calls.
 */
#include "modules/guide/ui/ArrowSides.h"

#include "core/base/Panel.h"
#include "core/base/Stage.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "platform/base/Utf8.h"

static Rect onScreen(const DisplayObject& node) {
    Vec2 low = node.convertToWorldSpace({0, 0}), high = node.convertToWorldSpace(node.innerPoint(1, 1));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Each extent is cut at zero before multiplying; otherwise two rectangles that are apart in both
// directions would give a positive area from two negative extents.
static float overlap(const Rect& a, const Rect& b) {
    float width = std::min(a.maxX(), b.maxX()) - std::max(a.x, b.x);
    float height = std::min(a.maxY(), b.maxY()) - std::max(a.y, b.y);
    return std::max(0.0f, width) * std::max(0.0f, height);
}

// Where the arrow and its words will be, from the middle of its way.
static Rect placeOn(GUIDE_ARROW_DIR side, const Rect& target, const std::string& text) {
    constexpr float letter = 20, fromTip = 55, margin = 20, thickness = 46;
    // Four letters give 55 + 4 * 20 + 20 = 155. Characters are counted, not bytes, so that
    // multi-byte letters don't stretch the arrow.
    float length = fromTip + letter * float(utf8::count(text)) + margin;
    Vec2 middle = target.centre();
    switch (side) {
    case GUIDE_ARROW_DIR::RIGHT: return {target.maxX(), middle.y - thickness / 2, length, thickness};
    case GUIDE_ARROW_DIR::TOP: return {middle.x - thickness / 2, target.maxY(), thickness, length};
    case GUIDE_ARROW_DIR::BOTTOM: return {middle.x - thickness / 2, target.y - length, thickness, length};
    default: return {target.x - length, middle.y - thickness / 2, length, thickness};
    }
}

// Words, buttons and small pictures are worth seeing; what is larger is their ground.
static bool isWorthSeeing(const DisplayObject& node, const Rect& box) {
    constexpr float largestIcon = 130;
    if (auto* label = dynamic_cast<const Label*>(&node)) return !label->getString().empty();
    if (dynamic_cast<const Button*>(&node)) return true;
    return dynamic_cast<const Image*>(&node) && box.width <= largestIcon && box.height <= largestIcon;
}

// Goes down only into groups that don't count themselves. A button is counted whole and its
// caption isn't added again.
static float hiddenBy(const Rect& arrow, const Control& among, const Control& target) {
    float sum = 0;
    for (const Ref<DisplayObject>& child : among.getChildren()) {
        if (!child->isVisible() || child.get() == &target) continue;
        Rect box = onScreen(*child);
        if (isWorthSeeing(*child, box)) sum += overlap(arrow, box);
        else if (auto* group = dynamic_cast<const Control*>(child.get())) sum += hiddenBy(arrow, *group, target);
    }
    return sum;
}

GUIDE_ARROW_DIR clearSide(const Control& view, const std::string& text, GUIDE_ARROW_DIR wanted) {
    const Panel* screen = nullptr;
    for (const Control* above = view.getParent(); above; above = above->getParent()) {
        // No break here: the climb goes on to the root, so that the outermost panel wins over
        // nested ones.
        if (auto* panel = dynamic_cast<const Panel*>(above)) screen = panel;
    }
    if (!screen) return wanted;

    constexpr float roomAround = 60, outsideWeighs = 4, hardlyAnything = 0.12f, worthAChange = 0.7f;
    Rect target = onScreen(view), room = onScreen(*screen);
    if (room.width < stage().width()) room = {room.x - roomAround, room.y, room.width + 2 * roomAround, room.height};
    // 0 means that nothing is hidden. With a tenth of the arrow outside the room and nothing under
    // it, the result is 4 * 0.1 = 0.4, well above hardlyAnything.
    auto harm = [&](GUIDE_ARROW_DIR side) {
        Rect arrow = placeOn(side, target, text);
        float whole = arrow.width * arrow.height;
        return (hiddenBy(arrow, *screen, view) + outsideWeighs * (whole - overlap(arrow, room))) / whole;
    };
    float least = harm(wanted);
    if (least <= hardlyAnything) return wanted;
    GUIDE_ARROW_DIR best = wanted;
    // Another side must be clearly better: if the wanted one scores 0.5, only a score below 0.35
    // replaces it. On a tie, the side tried first stays.
    least *= worthAChange;
    for (auto side : {GUIDE_ARROW_DIR::LEFT, GUIDE_ARROW_DIR::RIGHT, GUIDE_ARROW_DIR::TOP, GUIDE_ARROW_DIR::BOTTOM}) {
        if (float its = harm(side); side != wanted && its < least) best = side, least = its;
    }
    return best;
}
