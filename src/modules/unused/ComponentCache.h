#pragma once

#include "core/base/Control.h"

#include <map>

// Components that wait for their next use under a hidden parent, by name.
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
