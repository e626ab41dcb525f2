/*
 * Places display objects by the box in their layout node, their parent's present size, or the
 * window. The anchorTo functions rewrite home_ along with the position, and the moveToSkin
 * functions start from home_, so an object that is anchored first is then centred about its new
 * place. What relies on the layout ends in fail() if the object has none.
 */
#include "core/base/Control.h"
#include "core/base/Stage.h"
#include "platform/base/Errors.h"

static const LayoutNode& layoutOf(const DisplayObject& object, const char* lacking = "DisplayObject must has a _skin") {
    if (!object.getSkin()) fail(lacking + (": " + object.getName()));
    return *object.getSkin();
}

// How much larger the object's parent is than in its layout.
static Size parentsGrowth(const DisplayObject& object) {
    auto* parent = dynamic_cast<DisplayObject*>(object.parentNode());
    if (!parent) fail("the object has no parent: " + object.getName());
    const LayoutNode& layout = layoutOf(*parent);
    // A parent laid out 1280 wide that is now 1600 wide gives 320, so anchorToRight() puts a child
    // from x = 1200 at 1520, as far from the right edge as before.
    return {parent->getContentSize().width - layout.width, parent->getContentSize().height - layout.height};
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
    const LayoutNode& layout = layoutOf(*this, "node need a skin to moveToCenter");
    setPositionX(home_.x + (layout.width - getContentSize().width) / 2);
}

void DisplayObject::moveToSkinCenter() {
    moveToSkinCenterX();
    setPositionY(home_.y + (getSkin()->height - getContentSize().height) / 2);
}

void DisplayObject::setWinCenter() {
    Size window = stage().winSize(), size = getContentSize();
    Vec2 corner{(window.width - size.width) / 2, (window.height - size.height) / 2};
    // The corner is in window coordinates so far, but positions count in the parent's space.
    if (parentNode()) corner = parentNode()->convertToNodeSpace(corner);
    Rect box = getBoundingBox();
    setPosition(getPosition() + corner - Vec2{box.x, box.y});
}

void DisplayObject::setAnchorPointInplace(float ax, float ay) {
    Rect before = getBoundingBox();
    setAnchorPoint(ax, ay);
    Rect after = getBoundingBox();
    moveHome({before.x - after.x, before.y - after.y});
}

void DisplayObject::anchorToLeft() {
    edge_ = Edge::left;
    setPositionX(home_.x = layoutOf(*this).x);
}
void DisplayObject::anchorToRight() {
    edge_ = Edge::right;
    setPositionX(home_.x = layoutOf(*this).x + parentsGrowth(*this).width);
}
void DisplayObject::anchorToBottom() { setPositionY(home_.y = layoutOf(*this).y); }
void DisplayObject::anchorToTop() { setPositionY(home_.y = layoutOf(*this).y + parentsGrowth(*this).height); }

// Hidden children count in the gap but take no place, so those below them move up and the spacing
// stays the same. With a height of 300 and three children of 60, the gap is (300 - 180) / 2 = 60
// and they lie at 240, 120 and 0; without the middle one, at 240 and 120.
void DisplayObject::layoutVisbileChildren() {
    std::vector<DisplayObject*> children;
    float gap = layoutOf(*this).height;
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
