#pragma once

#include "core/utils/Conf.h"

#include <optional>

// How something that a player wears, rides or keeps is drawn: "dress", "arms_model", "wing_model", "mount_model" and the
// like share these rows.
struct FigureRow {
    int id = 0;
    int res_id = 0;                                  // a model of the table frame; of magic weapons an effect
    std::optional<int> stand_id;                     // of mounts: what one stands on
    std::optional<float> mount_high, warhorse_high;  // how far its rider is lifted, sitting and standing
    std::optional<float> high;                       // of magic weapons: over the ground
    std::optional<float> knifelight_scale;
    int show_id = 0;                                        // the effect that windows show of it
    std::optional<float> uishow_offset_x, uishow_offset_y;  // from its usual place there
    std::optional<int> held_id;  // of weapons: the effect that fits into the hand of a costume's show_id
    RECORD(id, res_id, stand_id, mount_high, warhorse_high, high, knifelight_scale, show_id, uishow_offset_x,
           uishow_offset_y, held_id)
};

// A step of a growth line: "pet_armour_data", "extkung_data".
struct StepRow {
    int id = 0;
    int figure = 0;                           // how it looks from here on
    std::vector<int> skill;                   // the first is the one that it casts
    int apti_num = 0, inner_alchemy_num = 0;  // how many pills of aptitude and of growth it can take
    RECORD(id, figure, skill, apti_num, inner_alchemy_num)
};

namespace conf {
const Table<FigureRow>& figure(const std::string& table);
const Table<StepRow>& steps(const std::string& table);
}
