/*
 * Keeps one test for each badge name and redraws the dots of bound nodes when a refresh event
 * names one of their badges. remember() fills the table, refresh() only sends the event, and
 * bind() draws once and then listens.
 */
#include "core/ui/Badges.h"

#include "core/Kept.h"
#include "core/ui/CommonUI.h"

Badges& badges() { return kept<Badges>(); }

void Badges::remember(const std::string& name, Call<bool()> isOn) {
    require(tests_.try_emplace(name, std::move(isOn)).second, "two badges " + name);
}

void Badges::refresh(const std::string& name) { eventBus().dispatch(Event::BadgeRefresh{name}); }

bool Badges::isOn(const Names& names) const {
    return std::ranges::any_of(names, [this](const std::string& name) {
        auto* known = findIn(tests_, name);
        return known && (*known)();
    });
}

struct BoundBadges {
    Badges::Names names;
    Vec2 shift;
    bool listens = false;
};

void Badges::bind(Control& node, Names names, Vec2 shift) {
    BoundBadges& bound = node.ext<BoundBadges>();
    bound.names = std::move(names);
    bound.shift = shift;
    auto draw = [this, &node, &bound] { commonUI().setRedDot(node, isOn(bound.names), bound.shift.x, bound.shift.y); };
    draw();
    if (bound.listens) return;
    bound.listens = true;
    // The listener refers to the record kept with the node, so a later bind() changes the names
    // and the shift it uses without a second listener.
    eventBus().listen<Event::BadgeRefresh>(node.lifetime(), [draw, &bound](const Event::BadgeRefresh& event) {
        if (contains(bound.names, event.name)) draw();
    });
}
