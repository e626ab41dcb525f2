// Where a display object stands: by its layout record, its parent's and its neighbours' edges.

#include "core/base/ContentShift.h"
#include "core/base/Control.h"
#include "core/base/Stage.h"
#include "platform/base/Errors.h"

static const LayoutNode& recordOf(const DisplayObject& object, const char* lacking = "DisplayObject must has a _skin") {
    if (!object.getSkin()) fail(lacking + (": " + object.getName()));
    return *object.getSkin();
}

// How much larger the object's parent is than its layout has it.
static Size parentsGrowth(const DisplayObject& object) {
    auto* parent = dynamic_cast<DisplayObject*>(object.parentNode());
    if (!parent) fail("the object has no parent: " + object.getName());
    const LayoutNode& record = recordOf(*parent);
    return {parent->getContentSize().width - record.width, parent->getContentSize().height - record.height};
}

Vec2 DisplayObject::innerPoint(float across, float up) const {
    return {getContentSize().width * across, getContentSize().height * up};
}

void DisplayObject::moveToCenter(float dx, float dy) {
    require(parentNode(), "Contrl must has parent in moveToCenter");
    Size parent = parentNode()->getContentSize();
    setPosition(parent.width / 2 + dx, parent.height / 2 + dy);
}

void DisplayObject::moveToSkinCenterX() {
    const LayoutNode& record = recordOf(*this, "node need a skin to moveToCenter");
    setPositionX(contentShift(*this).x + record.x + (record.width - getContentSize().width) / 2);
}

void DisplayObject::moveToSkinCenter() {
    moveToSkinCenterX();
    setPositionY(contentShift(*this).y + getSkin()->y + (getSkin()->height - getContentSize().height) / 2);
}

void DisplayObject::setParentCenter() { marginCenter(), marginMiddle(); }

void DisplayObject::setWinCenter() {
    Size window = stage().winSize(), size = getContentSize();
    Vec2 corner{(window.width - size.width) / 2, (window.height - size.height) / 2};
    if (parentNode()) corner = parentNode()->convertToNodeSpace(corner);
    Rect box = getBoundingBox();
    setPosition(getPosition() + corner - Vec2{box.x, box.y});
}

void DisplayObject::setStageCenter() {
    setPosition((stage().width() - Stage::designSize.width) / 2, (stage().height() - Stage::designSize.height) / 2);
}

void DisplayObject::setAnchorPointInplace(float ax, float ay) {
    Rect before = getBoundingBox();
    setAnchorPoint(ax, ay);
    Rect after = getBoundingBox();
    setPositionDelta(before.x - after.x, before.y - after.y);
}

void DisplayObject::adjustSkinAnchorPointInplace(float ax, float ay) {
    const LayoutNode& record = recordOf(*this, "node need a skin to adjustSkinAnchorPointInplace");
    setAnchorPoint(ax, ay);
    setPosition(contentShift(*this) + Vec2{record.x + record.width * ax, record.y + getBoundingBox().height * ay});
}

void DisplayObject::setAnchorPointWithSkin(float ax, float ay) {
    const LayoutNode& record = recordOf(*this);
    setAnchorPoint(ax, ay);
    setPosition(contentShift(*this) + Vec2{record.x + record.width * ax, record.y + record.height * ay});
}

void DisplayObject::anchorToLeft() { setPositionX(recordOf(*this).x); }
void DisplayObject::anchorToBottom() { setPositionY(recordOf(*this).y); }
void DisplayObject::anchorToRight() { setPositionX(recordOf(*this).x + parentsGrowth(*this).width); }
void DisplayObject::anchorToTop() { setPositionY(recordOf(*this).y + parentsGrowth(*this).height); }

void DisplayObject::marginRight(float distance) {
    if (parentNode()) setPositionX(parentNode()->getContentSize().width - getContentSize().width - distance);
}
void DisplayObject::marginTop(float distance) {
    if (parentNode()) setPositionY(parentNode()->getContentSize().height - getContentSize().height - distance);
}
void DisplayObject::marginCenter() {
    if (parentNode()) setPositionX((parentNode()->getContentSize().width - getContentSize().width) / 2);
}
void DisplayObject::marginMiddle() {
    if (parentNode()) setPositionY((parentNode()->getContentSize().height - getContentSize().height) / 2);
}

// How far the own edge is from the target's on one axis: in a parent the same edges, beside a sibling the near ones.
static float margin(Layout mode, bool inParent, float low, float high, float targetLow, float targetHigh) {
    switch (mode) {
    case Layout::low: return inParent ? low - targetLow : high - targetLow;
    case Layout::high: return inParent ? high - targetHigh : low - targetHigh;
    case Layout::centre: return (low + high - targetLow - targetHigh) / 2;
    default: return 0;
    }
}

// What setLayout() has seen, for refreshLayout().
struct KeptPlace {
    WeakRef<DisplayObject> target;
    Layout horizontal = Layout::none, vertical = Layout::none;
    Vec2 margin;

    Vec2 measure(const DisplayObject& own) const {
        const DisplayObject* other = target.get();
        require(other && own.parentNode() && (other == own.parentNode() || other->parentNode() == own.parentNode()),
                "target expect parent or has same parent");
        bool inParent = other == own.parentNode();
        Size size = other->getContentSize();
        Rect a = own.getBoundingBox(), b = inParent ? Rect{0, 0, size.width, size.height} : other->getBoundingBox();
        return {::margin(horizontal, inParent, a.minX(), a.maxX(), b.minX(), b.maxX()),
                ::margin(vertical, inParent, a.minY(), a.maxY(), b.minY(), b.maxY())};
    }
};

void DisplayObject::setLayout(DisplayObject& target, Layout horizontal, Layout vertical) {
    KeptPlace& place = ext<KeptPlace>();
    place = {&target, horizontal, vertical, {}};
    Vec2 now = place.measure(*this);
    place.margin = {horizontal == Layout::centre ? 0 : now.x, vertical == Layout::centre ? 0 : now.y};
}

void DisplayObject::refreshLayout() {
    KeptPlace& place = ext<KeptPlace>();
    require(bool(place.target), "setLayout before");
    setPosition(getPosition() + place.margin - place.measure(*this));
}

void DisplayObject::layoutVisbileChildren() {
    std::vector<DisplayObject*> children;
    float gap = recordOf(*this).height;
    eachNode([&](Node& node) {
        if (auto* child = dynamic_cast<DisplayObject*>(&node); child && child->getSkin()) {
            children.push_back(child);
            gap -= child->getSkin()->height;
        }
    });
    if (children.size() > 1) gap /= float(children.size() - 1);
    std::ranges::stable_sort(children, std::greater{}, [](DisplayObject* child) { return child->getSkin()->y; });
    float y = getSkin()->height;
    for (DisplayObject* child : children) {
        if (!child->isVisible()) continue;
        y -= child->getSkin()->height;
        child->setPositionY(y);
        y -= gap;
    }
}

Size DisplayObject::refreshSize() {
    std::optional<Rect> all;
    eachNode([&](Node& child) { all = all ? all->unite(child.getBoundingBox()) : child.getBoundingBox(); });
    if (!all || uiType() == "Panel") return getContentSize();
    // What draws something itself keeps its corner: only a mere holder may move in under its children.
    bool holdsOnly = uiType() == "Control" || uiType() == "Button";
    if (!holdsOnly) all = Rect::between(0, 0, std::max(0.0f, all->maxX()), std::max(0.0f, all->maxY()));
    Vec2 corner{all->x, all->y}, drawnAt = toParent()(corner);
    eachNode([&](Node& child) { child.setPosition(child.getPosition() - corner); });
    setContentSize({all->width, all->height});
    setPosition(getPosition() + drawnAt - toParent()({0, 0}));
    return getContentSize();
}
