#pragma once

#include "core/Kept.h"
#include "modules/master/Bag.h"

#include <optional>
#include <set>
#include <unordered_map>
#include <utility>

// The player's containers: kept<BagInfo>(). Empty after a login until they arrive. Bag.h has the functions that
// read them.
class BagInfo : public NewAtLogin {
public:
    class Container {
    public:
        int capacity = 0;  // 0: unknown

        const std::map<int, BagUnit>& units() const { return units_; }  // by position
        const BagUnit* at(int pos) const;
        const BagUnit* find(std::int64_t itemId) const;
        void put(const BagUnit& unit);  // replaces the unit in the same position and the one with the same id
        std::optional<BagUnit> take(std::int64_t itemId);

    private:
        std::map<int, BagUnit> units_;
        std::unordered_map<std::int64_t, int> indexById_;  // positions
    };

    std::set<std::int64_t> newIds;         // new piles in the main bag, until they change or are looked at
    std::map<int, std::int64_t> gainedAt;  // by itemTId: the server's time when the main bag last got some

    void reset();
    void initBag(const SC_BAG_INIT& packet);
    void updateBag(const SC_BAG_UPDATE& packet);
    const Container& container(BagType type) { return containers_[type]; }
    // The changes of the main bag during a lost connection.
    Event::BagRefresh takeMissed() { return std::exchange(missed_, {}); }

private:
    struct Changes;
    void remove(Container& container, std::int64_t itemId, Changes& changes);
    void apply(Container& container, const BagUnit& unit, Changes& changes);
    void tell(const SC_BAG_UPDATE& packet, const Changes& changes);

    std::map<BagType, Container> containers_;
    Event::BagRefresh missed_;
};
