#pragma once

#include "modules/master/Bag.h"

#include <optional>
#include <set>
#include <unordered_map>
#include <utility>

// The server's containers, as it last told them: moduleInfo<BagInfo>().
// They are empty after a login until it does. Questions to them are in Bag.h.
class BagInfo {
public:
    class Container {
    public:
        int capacity = 0;  // 0: not told

        const std::map<int, BagUnit>& units() const { return units_; }  // by position
        const BagUnit* at(int pos) const;
        const BagUnit* find(std::int64_t itemId) const;
        void put(const BagUnit& unit);  // in place of what has its position, and of what has its id
        std::optional<BagUnit> take(std::int64_t itemId);

    private:
        std::map<int, BagUnit> units_;
        std::unordered_map<std::int64_t, int> indexById_;  // their positions
    };

    std::set<std::int64_t> newIds;  // piles of the main bag that the player hasn't looked at

    void reset();
    void initBag(const SC_BAG_INIT& packet);
    void updateBag(const SC_BAG_UPDATE& packet);
    const Container& container(BagType type) { return containers_[type]; }
    // How the main bag came back after a lost connection: a use or a purchase whose answer was lost has changed it.
    Event::BagRefresh takeMissed() { return std::exchange(missed_, {}); }

private:
    struct Changes;
    void remove(Container& container, std::int64_t itemId, Changes& changes);
    void apply(Container& container, const BagUnit& unit, Changes& changes);
    void tell(const SC_BAG_UPDATE& packet, const Changes& changes);

    std::map<BagType, Container> containers_;
    Event::BagRefresh missed_;
};
