#pragma once

#include "core/Kept.h"
#include "protocol/PowerProtocol.h"

#include <optional>

namespace Event {
struct PowerComparisonRefresh {};  // one of the two sides has come
}

// moduleInfo<PowerInfo>(); each connection begins with a new one.
struct PowerInfo {
    // ---- the pop-up
    std::optional<std::int64_t> preFightValue;  // before a change that is still to be shown
    std::optional<std::int64_t> fightLastSeen;  // before the rises that wait for the player's eyes
    bool isPause = false;

    // ---- the comparison
    std::optional<SC_FIGHT_EVALUATE> own;
    std::optional<SC_OTHER_FIGHT_EVALUATE> other;

    struct Compared {
        std::string name;
        std::int64_t own = 0, other = 0;
        bool operator==(const Compared&) const = default;
    };
    struct Category : Compared {
        int itemType = 0;
        std::vector<Compared> subItems;
        bool operator==(const Category&) const = default;
    };
    // In their order, and without what neither of the two has. Empty until both sides have come.
    std::vector<Category> getPowerComparisonData() const;
    void resetFightEvaluateData();
};
