/*
 * Defines both boss tables and finds a boss by its map.
 */
#include "config/BossRow.h"

#include "core/utils/TableLoader.h"

TABLE(worldboss, BossRow)
TABLE(kuafu_boss_config, BossRow)

const BossRow* conf::bossOfMap(int mapId) {
    // The table worldboss comes first, so its row wins if both name the map. The result points
    // into the table, not to a copy.
    for (const Table<BossRow>* table : {&worldboss(), &kuafu_boss_config()}) {
        for (const BossRow& row : table->rows()) {
            if (row.map_id == mapId) return &row;
        }
    }
    return nullptr;
}
