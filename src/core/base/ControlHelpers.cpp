/*
 * Extends display objects from outside: queries over a control's children, growth with the parent,
 * held textures, visible marks and a cache of components. The free functions keep no state of
 * their own. What must last is stored on the object, marks as extra child nodes and textures as
 * ext data, which the object's onClear() drops. ComponentCache does have state: a map by name, and
 * a hidden Control in the scene that is the parent of components without another one.
 */
#include "core/base/ControlHelpers.h"

#include "core/Platform.h"
#include "core/managers/ResourceLoader.h"
#include "platform/base/Errors.h"
#include "platform/engine/DrawNode.h"
#include "platform/engine/Renderer.h"

// Filters the copy that getChildren() returns, so the order stays and the children live as long as
// the result. The type must match exactly.
std::vector<Ref<DisplayObject>> getChildrenByType(const Control& parent, std::string_view type) {
    auto children = parent.getChildren();
    std::erase_if(children, [&](const auto& child) { return child->uiType() != type; });
    return children;
}

int getChildIndex(const Control& parent, const DisplayObject& child) {
    auto children = parent.getChildren();
    auto found = std::ranges::find(children, &child, [](const auto& each) { return each.get(); });
    return found == children.end() ? 0 : int(found - children.begin()) + 1;
}

// With "icon" and "icon_2" taken, the loop stops at 3 and the result is "icon_3".
std::string getValidName(const Control& parent, const std::string& name) {
    if (!parent.getChild(name)) return name;
    int number = 2;
    while (parent.getChild(name + "_" + std::to_string(number))) ++number;
    return name + "_" + std::to_string(number);
}

Ref<DisplayObject> addChildAtCenter(Control& parent, Ref<DisplayObject> child, float dx, float dy, int z) {
    // The child needs its parent first, because moveToCenter() measures from the parent's middle.
    parent.addChild(child, z);
    child->moveToCenter(dx, dy);
    return child;
}

// ---- growing with the parent

static void extend(DisplayObject& control, bool across) {
    auto* parent = dynamic_cast<DisplayObject*>(control.parentNode());
    require(parent && parent->getSkin() && control.getSkin(), "only what a layout placed in another can extend");
    const LayoutNode &own = *control.getSkin(), &around = *parent->getSkin();
    Size before = control.getContentSize(), now = before;
    // The margins of the layout stay constant. If the layout has 300 in a parent of 400 and the
    // parent is now 500, the width becomes 500 - (400 - 300) = 400.
    if (across) now.width = parent->getContentSize().width - (around.width - own.width);
    else now.height = parent->getContentSize().height - (around.height - own.height);
    control.setContentSize(now);
    if (across) control.setPositionX(own.x);
    control.eachNode([&](engine::Node& child) {
        Vec2 middle = child.getBoundingBox().centre();
        // Children move but keep their size. When the width goes from 300 to 400, a child whose
        // middle is at 150 moves by 150 * (400 / 300 - 1) = 50. A second call with the same parent
        // size moves nothing, as the ratio is then 1.
        float by = across ? middle.x * (now.width / before.width - 1) : middle.y * (now.height / before.height - 1);
        child.setPosition(child.getPosition() + (across ? Vec2{by, 0} : Vec2{0, by}));
    });
}

void extendH(DisplayObject& object) { extend(object, true); }
void extendV(DisplayObject& object) { extend(object, false); }

// ---- pictures that are held

struct HeldTextures {
    std::map<std::string, Ref<engine::Texture>> byPath;
};

void addTexture(DisplayObject& holder, const std::string& path) {
    // Loading the same path again replaces the entry, so one release is enough however often it
    // was added.
    holder.ext<HeldTextures>().byPath[path] = textures().load(path, ResourceLoader::PRIORITY_UI);
}

void releaseTexture(DisplayObject& holder) { holder.ext<HeldTextures>().byPath.clear(); }

// ---- marks

static constexpr int overAll = 99999;

namespace {

// Around its parent's bounding box or touch box, whatever becomes of them.
struct Outline final : engine::Node {
    Outline(bool ofTouch, float width, Color color) : ofTouch(ofTouch), width(width), color(color) {}
    void draw(engine::Renderer& renderer, const engine::Paint& paint) override {
        auto& object = static_cast<DisplayObject&>(*parentNode());
        Rect box{0, 0, object.getContentSize().width, object.getContentSize().height};
        // The touch box is in the parent's space, but drawing happens in the object's own, hence
        // the inverse.
        if (ofTouch) box = object.toParent().inverse().box(object.getTouchBox());
        // An empty box still shows, as a spot of the line's width.
        float w = std::max(box.width, width), h = std::max(box.height, width);
        // Bottom, top, left, right, all drawn inwards: in a box 100 wide with a line of 1, the
        // right side starts at 99.
        for (Rect side : {Rect{0, 0, w, width}, {0, h - width, w, width}, {0, 0, width, h}, {w - width, 0, width, h}}) {
            renderer.fill(paint, {box.x + side.x, box.y + side.y, side.width, side.height}, color);
        }
    }
    bool ofTouch;
    float width;
    Color color;
};

}

static void removeOutline(DisplayObject& object, bool ofTouch) {
    object.eachNode([&](engine::Node& node) {
        if (auto* outline = dynamic_cast<Outline*>(&node); outline && outline->ofTouch == ofTouch) outline->clear();
    });
}

static void outline(DisplayObject& object, bool ofTouch, bool recursive, float width, Color color) {
    // Showing again replaces the old outline of this kind, while the other kind stays.
    removeOutline(object, ofTouch);
    object.addNode(make<Outline>(ofTouch, width, color), overAll);
    auto* control = dynamic_cast<Control*>(&object);
    // eachChild() visits only display objects, so it passes over the Outline just added.
    if (control && recursive) control->eachChild([&](auto& child) { outline(child, ofTouch, true, width, color); });
}

void showBoundingBox(DisplayObject& object, bool recursive, float lineWidth, Color color) {
    outline(object, false, recursive, lineWidth, color);
}
void showTouchBox(DisplayObject& object, bool recursive, float lineWidth, Color color) {
    outline(object, true, recursive, lineWidth, color);
}
void unShowBoundingBox(DisplayObject& object) { removeOutline(object, false); }
void unShowTouchBox(DisplayObject& object) { removeOutline(object, true); }

// The larger dot comes first, or it would cover the inner one. Unlike an Outline, the dots stay
// where the point was at the time of the call.
static void mark(DisplayObject& object, Vec2 at, float size, Color outer, Color inner) {
    auto dots = make<engine::DrawNode>();
    dots->drawDot(at, size * 2, outer);
    dots->drawDot(at, size, inner);
    object.addNode(dots, overAll);
}

void showPoint(DisplayObject& object, float size) {
    Vec2 anchor = object.getAnchorPoint();
    mark(object, object.innerPoint(anchor.x, anchor.y), size, {255, 0, 0}, {0, 0, 255});
}
void showOrigin(DisplayObject& object, float size) { mark(object, {0, 0}, size, {227, 23, 13}, {255, 128, 0}); }

// ---- components that wait

ComponentCache::ComponentCache(Control& scene) : hidden_(create<Control>()) {
    // A second cache in the same scene gets the name componentCache_2, as sibling names must be
    // unique.
    hidden_->setName(getValidName(scene, "componentCache"));
    hidden_->setVisible(false);
    scene.addChild(hidden_);
}

ComponentCache::~ComponentCache() { hidden_->clear(); }

void ComponentCache::addComponent(Ref<DisplayObject> component) {
    require(component != nullptr, "component is nil");
    // The key is the name at this moment; renaming the component later doesn't change it.
    if (!components_.try_emplace(component->getName(), component).second) return;
    // A component that is already shown somewhere stays there and is only registered.
    if (!component->parentNode()) hidden_->addChild(component);
}

DisplayObject* ComponentCache::getComponentByName(std::string_view name) const {
    auto found = components_.find(name);
    return found == components_.end() ? nullptr : found->second.get();
}

void ComponentCache::removeComponentByName(std::string_view name) {
    auto found = components_.find(name);
    if (found == components_.end()) return;
    // Holds the component, since erasing the entry drops the map's reference while it is still
    // needed below.
    Ref<DisplayObject> component = found->second;
    components_.erase(found);
    hidden_->removeChild(*component, false);
}

// Passes a copy of the name, because the key is destroyed with its entry.
void ComponentCache::removeAllComponents() {
    while (!components_.empty()) removeComponentByName(std::string(components_.begin()->first));
}
