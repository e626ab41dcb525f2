#pragma once
// Equipment of the player and of the growth lines. EquipTables.h finds rows by two keys.

#include "core/utils/Conf.h"

struct EquipAttrib {
    int type = 0;  // AttDefine
    std::int64_t value = 0;
    RECORD(type, value)
};
using EquipAttribs = std::vector<EquipAttrib>;

// ---- the player's own

struct EquipAttribRow {
    int id = 0;
    int tid = 0, strengthlv = 0;
    EquipAttribs attrib;
    RECORD(id, tid, strengthlv, attrib)
};
struct EquipStrengthRow {  // the cost and the chance of raising a piece to this strength
    int id = 0;
    int item_id = 0;
    std::int64_t num = 0;
    int prob = 0;  // in hundredths of a percent
    int hole = 0;  // open holes of a piece of this strength
    RECORD(id, item_id, num, prob, hole)
};
struct StoneRow {
    int tid = 0, lvl = 0;
    int pre_tid = 0, next_tid = 0;  // the stones one level lower and higher; 0: none
    int material_num = 0;           // how many stones make one of the next level
    EquipAttribs attrib;
    RECORD(tid, lvl, pre_tid, next_tid, material_num, attrib)
};
struct EquipMaterial {
    int tid = 0;
    std::int64_t num = 1;
    RECORD(tid, num)
};
struct EquipStepRow {  // the next step of a piece, at the forge
    int id = 0;
    int tid = 0;  // the piece after this step; 0: none
    std::vector<EquipMaterial> material_list;
    RECORD(id, tid, material_list)
};
struct EquipBlueprintRow {    // a blueprint upgrades a worn piece without the forge
    int id = 0, item_id = 0;  // the worn piece, and the blueprint
    RECORD(id, item_id)
};
struct BlueprintResultRow {
    int id = 0, equip_id = 0;  // the blueprint, and the better piece
    RECORD(id, equip_id)
};
struct RefineBreakthrough {  // only a request for a single refining can reach `count`; it shows the effect
    int count = 0, effect_id = 0;
    RECORD(count, effect_id)
};
struct RefineLight {  // the light on a slot, from mini_time to max_time refinings
    int mini_time = 0, max_time = 0, effect_id = 0;
    RECORD(mini_time, max_time, effect_id)
};
struct EquipRefineRow {           // a refining slot; the rows are in the slots' order
    int id = 0;                   // the slot's material; each refining takes one
    EquipAttribs attrib;          // added by each refining
    std::vector<int> blue_times;  // maximum refinings, by the piece's rank from 1
    std::vector<RefineBreakthrough> up_effect;
    std::vector<RefineLight> effect_times;
    RECORD(id, attrib, blue_times, up_effect, effect_times)

    int capOfRank(int rank) const;  // 0: there is no such rank
    int topCap() const { return capOfRank(int(blue_times.size())); }
    const RefineBreakthrough* breakthroughAt(int count) const;
};
struct ItemComposeRow {  // an item that is made of several of another
    int id = 0;
    int tab_id = 0, sort_id = 0;
    int tid = 0;
    std::int64_t num = 0;
    RECORD(id, tab_id, sort_id, tid, num)
};
struct MeltingItemRow {
    int id = 0;
    std::int64_t value = 0;
    RECORD(id, value)
};
struct SmeltRow {  // a level of the furnace
    int id = 0;
    std::int64_t upperlimit = 0;  // experience needed after the previous level
    std::int64_t fight = 0;
    EquipAttribs attrib;
    RECORD(id, upperlimit, fight, attrib)
};

// ---- equipment of the growth lines

struct EquipColorRow {
    int id = 0;
    int step = 0, strength_lv = 0;
    int color = 0;  // its grade, from 1 to 9
    std::string name;
    RECORD(id, step, strength_lv, color, name)
};
struct ItemUpgradeRow {
    int id = 0;
    int item_id = 0, step = 0;
    int max_level = 0;                // maximum strength at this step
    std::int64_t strengthen_exp = 0;  // experience given when fed to another piece
    RECORD(id, item_id, step, max_level, strengthen_exp)
};
struct ItemUpgradeExpRow {
    int id = 0;
    int item_id = 0, level = 0;
    std::int64_t upgrade_exp = 0;  // experience needed for that level
    EquipAttribs attrib;
    RECORD(id, item_id, level, upgrade_exp, attrib)
};
struct ItemRefinementRow {
    int id = 0;  // step * 1000 + refinement_lv
    int step = 0, refinement_lv = 0;
    std::int64_t exp = 0;          // experience given when fed to another piece
    std::int64_t upgrade_exp = 0;  // experience needed for that level
    RECORD(id, step, refinement_lv, exp, upgrade_exp)
};

namespace conf {
const Table<EquipAttribRow>& equip_attrib_data();
const Table<EquipStrengthRow>& equip_strength_data();
const Table<StoneRow>& stone_data();
const Table<EquipStepRow>& equip_step_cfg();
const Table<EquipBlueprintRow>& equip_step_data();  // blueprints, not steps
const Table<BlueprintResultRow>& equip_change_drawing();
const Table<EquipRefineRow>& equip_refine_cfg();
const Table<ItemComposeRow>& item_compose_cfg();
const Table<MeltingItemRow>& melting_item();
const Table<SmeltRow>& smelt();
const Table<EquipColorRow>& equip_color_data();
const Table<ItemUpgradeRow>& item_upgrade_config();
const Table<ItemUpgradeExpRow>& item_upgrade_exp_config();
const Table<ItemRefinementRow>& item_refinement_cfg();
}
