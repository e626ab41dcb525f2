#pragma once

#include "core/base/Control.h"

#include <map>

// Components that wait for their next use under a hidden parent, by name.
class ComponentCache {
public:
    explicit ComponentCache(Control& scene);
    ~ComponentCache();

    void addComponent(Ref<DisplayObject> component);  // the first of a name stays
    DisplayObject* getComponentByName(std::string_view name) const;
    bool checkComponentByName(std::string_view name) const { return getComponentByName(name); }
    void removeComponentByName(std::string_view name);  // forgets it; whoever shows it keeps it
    void removeAllComponents();

private:
    Ref<Control> hidden_;
    std::map<std::string, Ref<DisplayObject>, std::less<>> components_;
};
