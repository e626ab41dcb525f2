/*
 * Keeps the set of keys that are on and connects it to the badges. A change of the set dispatches
 * RedDotUpdate, and the badge registered for that key answers from the set. Nodes are bound by
 * badge name, and their names stay on the node so that later calls can extend them.
 */
#include "modules/unused/RedDotManager.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"

static constexpr RED_DOT_CNF allKeys[] = {RED_DOT_CNF::CHARGE_FEEDBACK_7_AWARD,
                                          RED_DOT_CNF::CHARGE_FEEDBACK_LOOP_AWARD};

struct RedDotInfo : NewAtLogin {
    std::set<RED_DOT_CNF> on;
};

struct RedDotKeys {
    Badges::Names badges;
};

static std::string badgeOf(RED_DOT_CNF key) { return "redDot" + std::to_string(int(key)); }

void RedDotManager::setRedDotStateByKey(RED_DOT_CNF key, bool state) {
    std::set<RED_DOT_CNF>& on = kept<RedDotInfo>().on;
    if (on.contains(key) == state) return;
    if (state) on.insert(key);
    else on.erase(key);
    eventBus().dispatch(Event::RedDotUpdate{key});
}

void RedDotManager::addRedDotListener(Control& node, const std::vector<RED_DOT_CNF>& keys) {
    Badges::Names& names = node.ext<RedDotKeys>().badges;
    for (RED_DOT_CNF key : keys) names.push_back(badgeOf(key));
    // Binds the whole list, not just the new names, so the earlier keys keep working.
    badges().bind(node, names);
}

void RedDotManager::removeRedDotListener(Control& node) {
    // A node without keys returns here, and its binding isn't touched.
    if (std::exchange(node.ext<RedDotKeys>().badges, {}).empty()) return;
    badges().bind(node, {});
}

static const Feature redDot("redDot", [](Client&) {
    for (RED_DOT_CNF key : allKeys) {
        badges().add<Event::RedDotUpdate>(badgeOf(key), [key] { return kept<RedDotInfo>().on.contains(key); });
    }
});
