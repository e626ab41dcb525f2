#pragma once
// Red dots that keep themselves true. A feature says once, in its list of what it adds, what it has to offer and when
// that may change:
//     badges().add<Event::BagDataIni, Event::BagRefresh>("bag", isBagFull);
// and whoever shows it names it, without knowing the feature:
//     badges().bind(*btnMore, {"bag", "gift"});         a dot while any of them is on
//     TabCnf{..., .showRedDot = badges().test({"bag"})}
// A name that no feature has added is off.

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
    void refresh(const std::string& name);  // for a change that no event tells
    template <class E> void refreshOn(const std::string& name) {
        eventBus().listen<E>(*listening_, [this, name](const E&) { refresh(name); });
    }

    bool isOn(const Names& names) const;
    std::function<bool()> test(Names names) const {
        return [this, names] { return isOn(names); };
    }
    void bind(Control& node, Names names, Vec2 shift = {});  // as long as the node lives; again: in their place

private:
    void remember(const std::string& name, Call<bool()> isOn);

    std::map<std::string, Call<bool()>> tests_;
    std::unique_ptr<Scope> listening_ = std::make_unique<Scope>();
};

Badges& badges();
