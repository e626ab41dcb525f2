#pragma once

#include "config/EquipRow.h"
#include "protocol/Award.h"

#include <optional>

// How something that a player wears, rides or keeps is drawn:
// "dress", "mount_model" and the like are tables of such rows.
struct FigureRow {
    int id = 0;
    int res_id = 0;                                  // a model in the table `frame`; for magic weapons, an effect
    std::optional<int> stand_id;                     // for mounts: the model that carries a standing rider
    std::optional<float> mount_high, warhorse_high;  // how far the mount lifts its rider, sitting and standing
    std::optional<float> high;                       // for magic weapons: height over the ground
    std::optional<float> knifelight_scale;
    int show_id = 0;                                        // the effect that windows show instead of the model
    std::optional<float> uishow_offset_x, uishow_offset_y;  // shifts that effect from its usual position
    std::optional<int> show_id2;                            // an effect that plays once before show_id; 0: none
    std::optional<float> uishow2_offset_x, uishow2_offset_y;
    std::optional<int> show_add_id;  // for wings: an effect in front of show_id
    std::optional<float> show_add_offset_x, show_add_offset_y;
    std::optional<int> held_id;              // for weapons: the drawing that a FigurePortrait holds
    std::optional<EquipAttribs> dress_attr;  // for costumes: the attributes that they add
    RECORD(id, res_id, stand_id, mount_high, warhorse_high, high, knifelight_scale, show_id, uishow_offset_x,
           uishow_offset_y, show_id2, uishow2_offset_x, uishow2_offset_y, show_add_id, show_add_offset_x,
           show_add_offset_y, held_id, dress_attr)
};

struct StepAward : Award {
    static constexpr int everybody = 2;
    int sex = everybody;
    RECORD(itemTId, cnt, step, strength, sex)

    bool isFor(std::int64_t playersSex) const { return sex == everybody || sex == playersSex; }
};
Awards awardsFor(std::int64_t playersSex, const std::vector<StepAward>& all);
// A step of a growth line: "horse", "pet_armour_data" and their like. Ids count from 1, without gaps.
struct StepRow {
    int id = 0;
    int figure = 0;
    std::optional<int> figure_woman;  // for women, if it differs
    std::vector<int> skill;           // a pet or magic weapon casts the first
    std::vector<int> material_tid;    // the last one is the item that an attempt at the next step uses up
    int material_num = 1;
    int prob_lucky = 1;                                // the blessing value that fills the bar
    int is_clear_bless = 0;                            // 1: the blessing value expires
    int apti_tid = 0, apti_num = 0;                    // the aptitude pill, and how many can be taken up to this step
    int inner_alchemy_tid = 0, inner_alchemy_num = 0;  // the growth pill, likewise
    std::vector<StepAward> step_award;                 // given for leaving this step
    std::vector<int> title_list;                       // given for reaching this step
    RECORD(id, figure, figure_woman, skill, material_tid, material_num, prob_lucky, is_clear_bless, apti_tid, apti_num,
           inner_alchemy_tid, inner_alchemy_num, step_award, title_list)

    int figureFor(bool man) const { return man ? figure : figure_woman.value_or(figure); }
    int material() const { return material_tid.empty() ? 0 : material_tid.back(); }
};

namespace conf {
const Table<FigureRow>& figure(const std::string& table);
const Table<StepRow>& steps(const std::string& table);
}
