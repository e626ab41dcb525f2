#include "core/base/ControlHelpers.h"

#include "platform/base/Errors.h"
#include "platform/engine/DrawNode.h"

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

std::string getValidName(const Control& parent, const std::string& name) {
    if (!parent.getChild(name)) return name;
    int number = 2;
    while (parent.getChild(name + "_" + std::to_string(number))) ++number;
    return name + "_" + std::to_string(number);
}

Ref<DisplayObject> addChildAtCenter(Control& parent, Ref<DisplayObject> child, float dx, float dy, int z) {
    parent.addChild(child, z);
    child->moveToCenter(dx, dy);
    return child;
}

// ---- growing with the parent

static void extend(Control& control, bool across) {
    auto* parent = dynamic_cast<DisplayObject*>(control.parentNode());
    require(parent && parent->getSkin() && control.getSkin(), "only what a layout placed in another can extend");
    const LayoutNode &own = *control.getSkin(), &around = *parent->getSkin();
    Size before = control.getContentSize(), now = before;
    if (across) now.width = parent->getContentSize().width - (around.width - own.width);
    else now.height = parent->getContentSize().height - (around.height - own.height);
    control.setContentSize(now);
    if (across) control.setPositionX(own.x);
    control.eachNode([&](engine::Node& child) {
        Vec2 middle = child.getBoundingBox().centre();
        float by = across ? middle.x * (now.width / before.width - 1) : middle.y * (now.height / before.height - 1);
        child.setPosition(child.getPosition() + (across ? Vec2{by, 0} : Vec2{0, by}));
    });
}

void extendH(Control& control) { extend(control, true); }
void extendV(Control& control) { extend(control, false); }

// ---- marks

static void mark(DisplayObject& object, Vec2 at, float size, Color outer, Color inner) {
    auto dots = make<engine::DrawNode>();
    dots->drawDot(at, size * 2, outer);
    dots->drawDot(at, size, inner);
    object.addNode(dots, 99999);
}

void showPoint(DisplayObject& object, float size) {
    Vec2 anchor = object.getAnchorPoint();
    mark(object, object.innerPoint(anchor.x, anchor.y), size, {255, 0, 0}, {0, 0, 255});
}
void showOrigin(DisplayObject& object, float size) { mark(object, {0, 0}, size, {227, 23, 13}, {255, 128, 0}); }

// ---- components that wait

ComponentCache::ComponentCache(Control& scene) : hidden_(create<Control>()) {
    hidden_->setName(getValidName(scene, "componentCache"));
    hidden_->setVisible(false);
    scene.addChild(hidden_);
}

ComponentCache::~ComponentCache() { hidden_->clear(); }

void ComponentCache::addComponent(Ref<DisplayObject> component) {
    require(component != nullptr, "component is nil");
    if (!components_.try_emplace(component->getName(), component).second) return;
    if (!component->parentNode()) hidden_->addChild(component);
}

DisplayObject* ComponentCache::getComponentByName(std::string_view name) const {
    auto found = components_.find(name);
    return found == components_.end() ? nullptr : found->second.get();
}

void ComponentCache::removeComponentByName(std::string_view name) {
    auto found = components_.find(name);
    if (found == components_.end()) return;
    Ref<DisplayObject> component = found->second;
    components_.erase(found);
    hidden_->removeChild(*component, false);
}

void ComponentCache::removeAllComponents() { while (!components_.empty()) removeComponentByName(std::string(components_.begin()->first)); }
