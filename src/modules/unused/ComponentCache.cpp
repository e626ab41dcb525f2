/*
 * Keeps components in a map by name and gives those without a parent a hidden one in the scene.
 * The map holds a reference of its own, so a component stays alive while it moves between parents,
 * until it is removed here.
 */
#include "modules/unused/ComponentCache.h"

#include "platform/base/Errors.h"

// The name, or else name_2, name_3 ...
static std::string unusedName(const Control& parent, const std::string& name) {
    if (!parent.getChild(name)) return name;
    // If "componentCache" and "componentCache_2" exist, the result is "componentCache_3".
    int number = 2;
    while (parent.getChild(name + "_" + std::to_string(number))) ++number;
    return name + "_" + std::to_string(number);
}

ComponentCache::ComponentCache(Control& scene) : hidden_(create<Control>()) {
    hidden_->setName(unusedName(scene, "componentCache"));
    hidden_->setVisible(false);
    scene.addChild(hidden_);
}

ComponentCache::~ComponentCache() { hidden_->clear(); }

void ComponentCache::addComponent(Ref<DisplayObject> component) {
    require(component != nullptr, "component is nil");
    // The key is the name at this moment. Renaming the component later doesn't change how it is
    // found.
    if (!components_.try_emplace(component->getName(), component).second) return;
    if (!component->parentNode()) hidden_->addChild(component);
}

DisplayObject* ComponentCache::getComponentByName(std::string_view name) const { return findIn(components_, name); }

void ComponentCache::removeComponentByName(std::string_view name) {
    auto found = components_.find(name);
    if (found == components_.end()) return;
    // Holds the component while the map and the parent let go of it.
    Ref<DisplayObject> component = found->second;
    components_.erase(found);
    hidden_->removeChild(*component, Cleanup::no);
}

void ComponentCache::removeAllComponents() {
    while (!components_.empty()) removeComponentByName(std::string(components_.begin()->first));
}
