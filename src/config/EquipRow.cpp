#include "config/EquipRow.h"

#include "core/utils/TableLoader.h"

TABLE(equip_attrib_data, EquipAttribRow)
TABLE(stone_data, StoneRow)
TABLE(equip_step_cfg, EquipStepRow)
TABLE(equip_step_data, EquipDrawingRow)
TABLE(equip_change_drawing, DrawingResultRow)
TABLE(equip_refine_cfg, EquipRefineRow)
TABLE(melting_item, MeltingItemRow)
TABLE(smelt, SmeltRow)
TABLE(equip_color_data, EquipColorRow)
TABLE(item_upgrade_config, ItemUpgradeRow)
TABLE(item_upgrade_exp_config, ItemUpgradeExpRow)
TABLE(item_refinement_cfg, ItemRefinementRow)
