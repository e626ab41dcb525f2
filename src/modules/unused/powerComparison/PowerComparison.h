#pragma once
// The player's power beside another's. Nothing opens it: the buttons for it say that it isn't open.

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "protocol/PowerProtocol.h"

#include <optional>

SCREEN(PowerComparisonUI, std::string tab, PlayerId otherId);

namespace Event {
struct PowerComparisonRefresh {};  // one side's data has come
}

namespace Power {
// Does nothing if the server closed it. tab: the leaderboard's
void openPowerComparisonUI(const std::string& tab, PlayerId otherId);
}

// What the server has told: moduleInfo<PowerComparison>().
struct PowerComparison {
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
    // In the table's order, without rows where both have 0. Empty until both sides have come.
    std::vector<Category> getPowerComparisonData() const;
};
