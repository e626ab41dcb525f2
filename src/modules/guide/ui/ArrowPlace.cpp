#include "modules/guide/ui/ArrowPlace.h"

#include "core/base/Layer.h"
#include "core/base/Panel.h"
#include "core/base/Stage.h"
#include "core/managers/UIManager.h"
#include "core/ui/Button.h"
#include "core/ui/Cards.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/PageView.h"
#include "core/ui/RichText.h"
#include "core/ui/ScrollView.h"
#include "platform/base/Utf8.h"

static constexpr float largestIcon = 150;  // larger pictures are backgrounds
// The text's background: its length per letter, its margin and its thickness.
static constexpr float letter = 20, letterDownwards = 24, margin = 20, thickness = 46;

static Rect onScreen(const DisplayObject& node, const Rect& part) { return node.toWorld().box(part); }

static Rect onScreen(const DisplayObject& node) {
    Vec2 low = node.innerPoint(0, 0), high = node.innerPoint(1, 1);
    return onScreen(node, Rect::between(low.x, low.y, high.x, high.y));
}

static Rect grown(const Rect& box, float by) {
    return {box.x - by, box.y - by, box.width + 2 * by, box.height + 2 * by};
}

static float overlap(const Rect& a, const Rect& b) {
    Rect common = a.intersection(b);
    return common.width * common.height;
}

static float wordsLength(const std::string& text, float perLetter = letter) {
    return perLetter * float(utf8::count(text)) + margin;
}

Rect pictureOf(const Control& view) {
    Size all = view.getContentSize();
    for (const Ref<DisplayObject>& child : view.getChildren()) {
        bool isIcon = dynamic_cast<Image*>(child.get()) && child->isVisible();
        if (isIcon && child->getContentSize().width > all.width / 2) return child->getBoundingBox();
    }
    return {0, 0, all.width, all.height};
}

// ---- things that an arrow mustn't hide

static bool isWorthSeeing(const DisplayObject& node, const Rect& box) {
    if (auto* label = dynamic_cast<const Label*>(&node)) return !label->getString().empty();
    if (auto* text = dynamic_cast<const RichText*>(&node)) return !text->getString().empty();
    if (dynamic_cast<const Button*>(&node)) return true;
    return dynamic_cast<const Image*>(&node) && box.width <= largestIcon && box.height <= largestIcon;
}

// Skips a picture that lies on another one of its group: an item and its cell count as one thing.
static void collect(std::vector<Rect>& boxes, const Control& among, const Control& target) {
    auto group = std::ptrdiff_t(boxes.size());
    auto isOnAnother = [&](const Rect& box) {
        return std::any_of(boxes.begin() + group, boxes.end(),
                           [&](const Rect& other) { return overlap(other, box) >= box.width * box.height; });
    };
    for (const Ref<DisplayObject>& child : among.getChildren()) {
        if (!child->isVisible() || child.get() == &target) continue;
        Rect box = onScreen(*child);
        if (isWorthSeeing(*child, box)) {
            if (!isOnAnother(box)) boxes.push_back(box);
        } else if (auto* inner = dynamic_cast<const Control*>(child.get())) {
            collect(boxes, *inner, target);
        }
    }
}

namespace {

struct Surroundings {
    Rect target, room;
    std::vector<Rect> boxes;

    float hiddenArea(const Rect& arrow) const {
        constexpr float outsideWeighs = 4;
        float sum = outsideWeighs * (arrow.width * arrow.height - overlap(arrow, room));
        for (const Rect& box : boxes) sum += overlap(arrow, box);
        return sum;
    }
    float obstruction(const Rect& arrow) const { return hiddenArea(arrow) / (arrow.width * arrow.height); }
    float obstruction(GUIDE_ARROW_DIR side, const std::string& text) const;
};

}

// Whether all that is behind the screen's face is hidden.
static bool isSmallCard(Panel& screen) {
    constexpr float largestCard = 500;
    if (screen.getChildren().empty() || !faceOf(screen).isVisible()) return false;
    Rect face = onScreen(faceOf(screen));
    return face.width <= largestCard && face.height <= largestCard;
}

// The words may touch the card's edge.
static Rect hiddenBy(Panel& card) {
    constexpr float edge = 12;
    return grown(onScreen(faceOf(card)), -edge);
}

// All that the arrow could hide: things on the widget's screen and on the screens in front of it. While no window is
// open, all screens count. None if the widget is on no screen.
static std::optional<Surroundings> around(const Control& view) {
    const Panel* screen = nullptr;
    std::vector<Rect> lists;  // they clip their content
    for (const Control* above = view.getParent(); above; above = above->getParent()) {
        if (auto* panel = dynamic_cast<const Panel*>(above)) screen = panel;
        bool isList = dynamic_cast<const ScrollView*>(above) || dynamic_cast<const PageView*>(above) ||
                      dynamic_cast<const ScissorNode*>(above);
        if (isList) lists.push_back(onScreen(*above));
    }
    if (!screen) return {};

    constexpr float roomAround = 60;
    Surroundings found{onScreen(view), onScreen(*screen), {}};
    if (found.room.width < stage().width()) {
        found.room = {found.room.x - roomAround, found.room.y, found.room.width + 2 * roomAround, found.room.height};
    }
    for (const Rect& list : lists) found.room = found.room.intersection(list);
    collect(found.boxes, *screen, view);
    if (!screen->getParent()) return found;
    bool isWorldSeen = uiManager().foreground() == Foreground::world, isInFront = false;
    for (const Ref<DisplayObject>& other : screen->getParent()->getChildren()) {
        auto* panel = dynamic_cast<Panel*>(other.get());
        if (panel == screen) isInFront = true;
        else if (!panel || !panel->isVisible() || !(isInFront || isWorldSeen)) continue;
        else if (isInFront && isWorldSeen && isSmallCard(*panel)) found.boxes.push_back(hiddenBy(*panel));
        else collect(found.boxes, *panel, view);
    }
    return found;
}

// ---- beside the widget

// The rectangle of the arrow and its text, halfway through its movement.
static Rect placeOn(GUIDE_ARROW_DIR side, const Rect& target, const std::string& text) {
    constexpr float fromTip = 55;
    bool isUpright = side == GUIDE_ARROW_DIR::TOP || side == GUIDE_ARROW_DIR::BOTTOM;
    float length = fromTip + wordsLength(text, isUpright ? letterDownwards : letter);
    Vec2 middle = target.centre();
    switch (side) {
    case GUIDE_ARROW_DIR::RIGHT: return {target.maxX(), middle.y - thickness / 2, length, thickness};
    case GUIDE_ARROW_DIR::TOP: return {middle.x - thickness / 2, target.maxY(), thickness, length};
    case GUIDE_ARROW_DIR::BOTTOM: return {middle.x - thickness / 2, target.y - length, thickness, length};
    default: return {target.x - length, middle.y - thickness / 2, length, thickness};
    }
}

// Relative to the size of the words in a line, so that a column may not hide more than a line.
float Surroundings::obstruction(GUIDE_ARROW_DIR side, const std::string& text) const {
    Rect line = placeOn(GUIDE_ARROW_DIR::LEFT, target, text);
    return hiddenArea(placeOn(side, target, text)) / (line.width * line.height);
}

// ---- away from the widget

static Rect wordsAt(Vec2 middle, const std::string& text) {
    float width = wordsLength(text) + margin;
    return {middle.x - width / 2, middle.y - thickness / 2, width, thickness};
}

// Nearest first, so that the farther ones are quickly ruled out.
static std::vector<Vec2> offsetsToTry() {
    constexpr float step = 15, farthestAside = 400, farthestUp = 300;
    std::vector<Vec2> ways;
    for (float y = -farthestUp; y <= farthestUp; y += step) {
        for (float x = -farthestAside; x <= farthestAside; x += step) ways.push_back({x, y});
    }
    std::ranges::stable_sort(ways, {}, &Vec2::length);
    return ways;
}

// The best free place: near, and with few neighbours between it and the icon.
static std::optional<ArrowPlace> freePlace(const Surroundings& here, Vec2 from, const std::string& text) {
    constexpr float shortest = 30, air = 6, stride = 6, crossing = 2;
    static const std::vector<Vec2> ways = offsetsToTry();
    std::optional<ArrowPlace> best;
    float min = 1000;
    for (Vec2 way : ways) {
        Rect textBox = wordsAt(from + way, text), withAir = grown(textBox, air);
        if (overlap(textBox, here.room) < textBox.width * textBox.height ||
            overlap(withAir, grown(here.target, shortest)))
            continue;
        Vec2 toEdge{std::clamp(from.x, textBox.x, textBox.maxX()) - from.x,
                    std::clamp(from.y, textBox.y, textBox.maxY()) - from.y};
        if (toEdge.length() >= min ||
            std::ranges::any_of(here.boxes, [&](const Rect& box) { return overlap(withAir, box) > 0; }))
            continue;
        float cost = 0;
        Vec2 along = way / way.length() * stride;  // the long arrow is on the line to the text's centre
        for (Vec2 point = from; cost < min && !textBox.contains(point); point += along) {
            cost += stride;
            if (here.target.contains(point)) continue;
            if (std::ranges::any_of(here.boxes, [&](const Rect& box) { return box.contains(point); }))
                cost += stride * crossing;
        }
        if (cost < min) {
            min = cost;
            best = {.textOffset = way, .cost = cost};
        }
    }
    return best;
}

// ---- the choice

static constexpr float hardlyAnything = 0.12f;

// Whether all neighbours are icons. A long arrow is drawn behind them, and seen only in the gaps between icons.
static bool isAmongIcons(const Control& view) {
    constexpr float roundEnough = 1.4f;
    Rect picture = pictureOf(view);
    return picture.width < picture.height * roundEnough &&
           std::ranges::all_of(view.getParent()->getChildren(),
                               [](const auto& child) { return dynamic_cast<const Button*>(child.get()); });
}

ArrowPlace bestArrowPlace(const Control& view, const std::string& text, GUIDE_ARROW_DIR wanted) {
    using enum GUIDE_ARROW_DIR;
    std::optional<Surroundings> here = around(view);
    if (!here || here->obstruction(wanted, text) <= hardlyAnything) return {wanted};
    for (GUIDE_ARROW_DIR side : {LEFT, RIGHT}) {
        if (here->obstruction(side, text) <= hardlyAnything) return {side};
    }
    if (isAmongIcons(view)) {
        if (auto place = freePlace(*here, onScreen(view, pictureOf(view)).centre(), text)) {
            place->side = wanted;
            return *place;
        }
    }
    constexpr float worthAChange = 0.7f;
    ArrowPlace best{wanted};
    float min = here->obstruction(wanted, text) * worthAChange;
    for (GUIDE_ARROW_DIR side : {LEFT, RIGHT, TOP, BOTTOM}) {
        if (float its = here->obstruction(side, text); its < min) {
            best = {side};
            min = its;
        }
    }
    return best;
}

bool hidesSomething(const Control& view, const std::string& text, const ArrowPlace& place) {
    std::optional<Surroundings> here = around(view);
    if (!here) return false;
    if (!place.textOffset) return here->obstruction(place.side, text) > hardlyAnything;
    return here->obstruction(wordsAt(onScreen(view, pictureOf(view)).centre() + *place.textOffset, text)) >
           hardlyAnything;
}
