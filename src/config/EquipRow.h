#pragma once
// The tables of equipment, the player's own and that of the growth lines. Those that are asked by two numbers are
// found through modules/item/EquipTables.h.

#include "core/utils/Conf.h"

struct EquipAttrib {
    int type = 0;  // AttDefine
    std::int64_t value = 0;
    RECORD(type, value)
};
using EquipAttribs = std::vector<EquipAttrib>;

// ---- the player's own

struct EquipAttribRow {  // what a piece gives at a level of strength
    int id = 0;
    int tid = 0, strengthlv = 0;
    EquipAttribs attrib;
    RECORD(id, tid, strengthlv, attrib)
};
struct StoneRow {
    int tid = 0, lvl = 0;
    int pre_tid = 0, next_tid = 0;  // the stones one level lower and higher; 0: none
    int material_num = 0;           // so many stones make one of the next level
    EquipAttribs attrib;
    RECORD(tid, lvl, pre_tid, next_tid, material_num, attrib)
};
struct EquipMaterial {
    int tid = 0;
    std::int64_t num = 0;
    RECORD(tid, num)
};
struct EquipStepRow {  // the next step of a piece, at the forge
    int id = 0;
    int tid = 0;  // what it becomes; 0: it is the last one
    std::vector<EquipMaterial> material_list;
    RECORD(id, tid, material_list)
};
struct EquipDrawingRow {  // the drawing that turns a worn piece into a better one, without the forge
    int id = 0, item_id = 0;
    RECORD(id, item_id)
};
struct DrawingResultRow {  // and what comes of a drawing
    int id = 0, equip_id = 0;
    RECORD(id, equip_id)
};
struct EquipRefineRow {  // the kinds of refining, in their order
    int id = 0;
    EquipAttribs attrib;  // of each time
    RECORD(id, attrib)
};
struct MeltingItemRow {
    int id = 0;
    std::int64_t value = 0;
    RECORD(id, value)
};
struct SmeltRow {  // a level of the furnace
    int id = 0;
    EquipAttribs attrib;
    RECORD(id, attrib)
};

// ---- that of the growth lines

struct EquipColorRow {
    int id = 0;
    int step = 0, strength_lv = 0;
    int color = 0;  // its grade, from 1 to 9
    std::string name;
    RECORD(id, step, strength_lv, color, name)
};
struct ItemUpgradeRow {  // a piece at a step
    int id = 0;
    int item_id = 0, step = 0;
    int max_level = 0;                // of its strength
    std::int64_t strengthen_exp = 0;  // what it gives when it is fed to another
    RECORD(id, item_id, step, max_level, strengthen_exp)
};
struct ItemUpgradeExpRow {  // a piece at a level of strength
    int id = 0;
    int item_id = 0, level = 0;
    std::int64_t upgrade_exp = 0;  // what that level takes
    EquipAttribs attrib;
    RECORD(id, item_id, level, upgrade_exp, attrib)
};
struct ItemRefinementRow {
    int id = 0;  // step * 1000 + refinement_lv
    int step = 0, refinement_lv = 0;
    std::int64_t exp = 0;          // what such a piece gives when it is fed to another
    std::int64_t upgrade_exp = 0;  // what that level takes
    RECORD(id, step, refinement_lv, exp, upgrade_exp)
};

namespace conf {
const Table<EquipAttribRow>& equip_attrib_data();
const Table<StoneRow>& stone_data();
const Table<EquipStepRow>& equip_step_cfg();
const Table<EquipDrawingRow>& equip_step_data();
const Table<DrawingResultRow>& equip_change_drawing();
const Table<EquipRefineRow>& equip_refine_cfg();
const Table<MeltingItemRow>& melting_item();
const Table<SmeltRow>& smelt();
const Table<EquipColorRow>& equip_color_data();
const Table<ItemUpgradeRow>& item_upgrade_config();
const Table<ItemUpgradeExpRow>& item_upgrade_exp_config();
const Table<ItemRefinementRow>& item_refinement_cfg();
}
