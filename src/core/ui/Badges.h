#pragma once
// Red dots that update themselves. A feature registers a badge once, with a test and the events that may change its
// result:
//     badges().add<Event::BagDataIni, Event::BagRefresh>("bag", isBagFull);
// and a screen shows it by its name, without knowing the feature:
//     badges().bind(*btnMore, {"bag", "gift"});         a dot while any of them is on
//     TabCnf{..., .showRedDot = badges().test({"bag"})}
// A badge that no feature has added is off.

#include "core/base/Control.h"

#include <functional>
#include <map>

namespace Event {
struct BadgeRefresh {
    const std::string& name;
};
}

class Badges {
public:
    using Names = std::vector<std::string>;

    template <class... Events> void add(const std::string& name, Call<bool()> isOn) {
        remember(name, std::move(isOn));
        (refreshOn<Events>(name), ...);
    }
    void refresh(const std::string& name);  // for changes without an event
    template <class E> void refreshOn(const std::string& name) {
        eventBus().listen<E>(*listening_, [this, name](const E&) { refresh(name); });
    }

    bool isOn(const Names& names) const;
    std::function<bool()> test(Names names) const {
        return [this, names] { return isOn(names); };
    }
    // Lasts until the node is destroyed; a second call replaces the names
    void bind(Control& node, Names names, Vec2 shift = {});

private:
    void remember(const std::string& name, Call<bool()> isOn);

    std::map<std::string, Call<bool()>> tests_;
    std::unique_ptr<Scope> listening_ = std::make_unique<Scope>();
};

Badges& badges();
