/*
 * Defines the quest tables and two lookups by player level: the award row of a daily quest kind,
 * and the spots for auto-fight.
 */
#include "config/TaskRow.h"

#include "core/utils/TableLoader.h"

TABLE(task, TaskRow)
TABLE(task_des, TaskDesRow)
TABLE(chapter, ChapterRow)
TABLE(chapter_award, ChapterAwardRow)
TABLE(monster_guaji, MonsterGuajiRow)
TABLE(guide, TaskGuideRow)
TABLE(daily_task_award, DailyAwardRow)
TABLE(guild_task_award, DailyAwardRow)
TABLE(bounty_task_award, DailyAwardRow)
TABLE(physical_task_award, DailyAwardRow)

static const Table<DailyAwardRow>& awardTableOf(TaskType kind) {
    switch (kind) {
    case TaskType::TYPE_DAILY: return conf::daily_task_award();
    case TaskType::TYPE_GUILD: return conf::guild_task_award();
    case TaskType::TYPE_BOUNTIY: return conf::bounty_task_award();
    case TaskType::TYPE_POWER: return conf::physical_task_award();
    // Main and branch quests end here, so callers must pass one of the four daily kinds.
    default: fail("quests of type " + std::to_string(int(kind)) + " have no daily award");
    }
}

const DailyAwardRow& conf::dailyAward(TaskType kind, std::int64_t level) {
    const Table<DailyAwardRow>& table = awardTableOf(kind);
    const DailyAwardRow* reached = nullptr;
    for (const DailyAwardRow& row : table.rows()) {
        // The last match wins, so rows must come in ascending order of id. With rows 1, 30 and 60,
        // level 45 gets row 30. The first row is taken in any case, so a level below it still gets
        // an award.
        if (!reached || row.id <= level) reached = &row;
    }
    // The call of at() is reached only when the table has no rows.
    return reached ? *reached : table.at(level);
}

std::vector<const MonsterGuajiRow*> conf::autoFightSpots(std::int64_t level) {
    std::vector<const MonsterGuajiRow*> places;
    for (const MonsterGuajiRow& row : monster_guaji().rows()) {
        // Ranges may overlap, so one level can yield several spots, or none. The pointers refer to
        // the table's own rows.
        if (row.grade_mix <= level && level <= row.grade_max) places.push_back(&row);
    }
    return places;
}
