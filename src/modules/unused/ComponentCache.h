#pragma once

#include "core/base/Control.h"

#include <map>

// Finds components by name. While unused, they have a hidden parent.
class ComponentCache {
public:
    explicit ComponentCache(Control& scene);
    ~ComponentCache();

    void addComponent(Ref<DisplayObject> component);  // ignored if the name is taken
    DisplayObject* getComponentByName(std::string_view name) const;
    bool checkComponentByName(std::string_view name) const { return getComponentByName(name); }
    void removeComponentByName(std::string_view name);  // a component that is shown elsewhere stays there
    void removeAllComponents();

private:
    Ref<Control> hidden_;
    std::map<std::string, Ref<DisplayObject>, std::less<>> components_;
};
