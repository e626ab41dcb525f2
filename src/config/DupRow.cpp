/*
 * Provides the dungeon tables and looks dungeons up by map, id or type. Experience and guild
 * dungeons share one row type but have separate tables.
 */
#include "config/DupRow.h"

#include "core/utils/TableLoader.h"

TABLE(duplicate, DupRow)
TABLE(dup_special_config, DupSpecialRow)
TABLE(dup_exp, DupBlockRow)
TABLE(guild_duplicate, DupBlockRow)
TABLE(dup_guild_award, GuildDupAwardRow)
TABLE(dup_pressure, DupPressureRow)
TABLE(pressure_show, PressureShowRow)
TABLE(dup_vip, DupVipRow)
TABLE(jinjie_num_config, AdvancePriceRow)
TABLE(level_cfg, LevelRow)

std::optional<int> Dup::getDupIdByMapId(int mapId) {
    // A dungeon may have several maps, so each row's list is searched. If two dungeons share a
    // map, the earlier row wins.
    for (const DupRow& row : conf::duplicate().rows()) {
        if (contains(row.scrnes, mapId)) return row.id;
    }
    return {};
}

DupType Dup::getDupType(int dupId) {
    // An unknown id is a normal case here, so the row is looked up with find() and tested.
    const DupRow* row = conf::duplicate().find(dupId);
    return row ? row->type : DupType::NONE;
}

std::vector<const DupRow*> Dup::getDupByType(DupType kind) {
    std::vector<const DupRow*> rows;
    for (const DupRow& row : conf::duplicate().rows()) {
        // The result points at the table's own rows, in table order, and copies none. It is empty
        // if no dungeon has this type.
        if (row.type == kind) rows.push_back(&row);
    }
    return rows;
}
