#pragma once

#include "core/utils/Conf.h"

#include <optional>

// How something that a player wears, rides or keeps is drawn: "dress", "arms_model", "wing_model", "mount_model" and the
// like share these rows.
struct FigureRow {
    int id = 0;
    int res_id = 0;                             // a model of the table frame; of magic weapons an effect
    std::optional<int> stand_id;                // of mounts: what one stands on
    std::optional<float> mount_high, warhorse_high;     // how far its rider is lifted, sitting and standing
    std::optional<float> high;                  // of magic weapons: over the ground
    std::optional<float> knifelight_scale;
    RECORD(id, res_id, stand_id, mount_high, warhorse_high, high, knifelight_scale)
};

namespace conf { const Table<FigureRow>& figure(const std::string& table); }
