#pragma once
// A comparison of the player's power with another's. No button opens it.

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "protocol/PowerProtocol.h"

#include <optional>

SCREEN(PowerComparisonUI, std::string tab, PlayerId otherId);

namespace Event {
struct PowerComparisonRefresh {};  // one player's data have arrived
}

namespace Power {
// Does nothing if the server has switched this window off. `tab`: "equip" and "mount" select their row
void openPowerComparisonUI(const std::string& tab, PlayerId otherId);
}

struct PowerComparison : NewAtLogin {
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
    // In the table's order, without rows where both have 0. Empty until both players' data have arrived.
    std::vector<Category> getPowerComparisonData() const;
};
