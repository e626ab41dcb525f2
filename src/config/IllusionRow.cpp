/*
 * Defines the illusion tables and adds up the items that missing stars still cost.
 */
#include "config/IllusionRow.h"

#include "core/utils/TableLoader.h"

TABLE(illusion_active_cfg, IllusionRow)
TABLE(illusion_star_cfg, IllusionStarRow)

std::optional<std::int64_t> conf::neededForStars(int itemTId, const Call<int(int illusionId)>& starOf) {
    std::optional<std::int64_t> lacking;
    for (const IllusionStarRow& row : illusion_star_cfg().rows()) {
        for (const EquipMaterial& material : row.material_list) {
            if (material.tid != itemTId) continue;
            // A reached star adds 0, yet makes the result non-null. At star 1, stars costing 5, 10
            // and 20 give 30.
            lacking = lacking.value_or(0) + (row.star > starOf(row.illusion_id) ? material.num : 0);
        }
    }
    return lacking;
}
