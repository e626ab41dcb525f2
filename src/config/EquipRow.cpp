/*
 * Provides the tables for the player's equipment and that of the growth lines, and answers two
 * questions about a refining slot: its cap for a rank, and the breakthrough at a count.
 */
#include "config/EquipRow.h"

#include "core/utils/TableLoader.h"

TABLE(equip_attrib_data, EquipAttribRow)
TABLE(equip_strength_data, EquipStrengthRow)
TABLE(stone_data, StoneRow)
TABLE(equip_step_cfg, EquipStepRow)
TABLE(equip_step_data, EquipBlueprintRow)
TABLE(equip_change_drawing, BlueprintResultRow)
TABLE(equip_refine_cfg, EquipRefineRow)
TABLE(item_compose_cfg, ItemComposeRow)
TABLE(melting_item, MeltingItemRow)
TABLE(smelt, SmeltRow)
TABLE(equip_color_data, EquipColorRow)
TABLE(item_upgrade_config, ItemUpgradeRow)
TABLE(item_upgrade_exp_config, ItemUpgradeExpRow)
TABLE(item_refinement_cfg, ItemRefinementRow)

int EquipRefineRow::capOfRank(int rank) const {
    // Ranks count from 1, the list from 0: with caps 10, 20, 30, rank 3 gives 30 and rank 4 gives
    // 0. topCap() passes the list's size as the rank, so an empty list gives 0, too.
    return rank >= 1 && rank <= std::ssize(blue_times) ? blue_times[std::size_t(rank - 1)] : 0;
}

const RefineBreakthrough* EquipRefineRow::breakthroughAt(int count) const {
    // Entries are matched by their `count`, the number of refinings, not by their position in the
    // list.
    return findIn(up_effect, count, &RefineBreakthrough::count);
}
