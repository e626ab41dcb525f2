/*
 * Looks up the events of the opening week. OpeningWeek holds just the flag for a merged server and
 * hands it to tableOf() at each lookup, so each pair of tables falls back to the usual one
 * separately. Rebates ignore the flag, because their table has a single form. Results point into
 * the tables and are not copies.
 */
#include "config/OpenActivityRow.h"

#include "config/MergedTable.h"
#include "core/utils/TableLoader.h"

#include <algorithm>

TABLE(up_7day, UpSevenDayRow)
TABLE(up_7day_hefu, UpSevenDayRow)
TABLE(up_7day_stage, UpSevenDayStageRow)
TABLE(up_7day_stage_hefu, UpSevenDayStageRow)
TABLE(go_7day_rank, StepRaceRow)
TABLE(go_7day_rank_hefu, StepRaceRow)
TABLE(target_activity_cfg, TargetRow)
TABLE(target_activity_cfg_hefu, TargetRow)
TABLE(go_7day_stage, GroupBuyRow)
TABLE(go_7day_stage_hefu, GroupBuyRow)
TABLE(guild_boss_progress_config, BossKillRow)
TABLE(guild_boss_rank_config, BossKillRankRow)
TABLE(pay_feedback_cfg, PayFeedbackRow)

const UpSevenDayRow* OpeningWeek::stagesOf(int day) const {
    const UpSevenDayRow* row = tableOf(merged_, conf::up_7day(), conf::up_7day_hefu()).find(day);
    // A row without stages counts as missing, so a row that is returned has at least one.
    return row && !row->stage.empty() ? row : nullptr;
}

const UpSevenDayStageRow& OpeningWeek::stage(int id) const {
    return tableOf(merged_, conf::up_7day_stage(), conf::up_7day_stage_hefu()).at(id);
}

const StepRaceRow* OpeningWeek::race(int day, int tier) const {
    // Day 3, tier 2 is row 32. The cast comes before the product, so that a large day can't
    // overflow an int.
    return tableOf(merged_, conf::go_7day_rank(), conf::go_7day_rank_hefu()).find(std::int64_t(day) * 10 + tier);
}

const Table<TargetRow>& OpeningWeek::targets() const {
    return tableOf(merged_, conf::target_activity_cfg(), conf::target_activity_cfg_hefu());
}

std::vector<const TargetRow*> OpeningWeek::targetsOf(int day, TargetShowType showType) const {
    std::vector<const TargetRow*> found;
    for (const TargetRow& row : targets().rows()) {
        if (row.day == day && row.show_type == showType) found.push_back(&row);
    }
    // Stable, so targets with the same `order` stay as they are in the table.
    std::ranges::stable_sort(found, {}, &TargetRow::order);
    return found;
}

std::vector<const GroupBuyRow*> OpeningWeek::groupBuy(int day) const {
    std::vector<const GroupBuyRow*> found;
    for (const GroupBuyRow& row : tableOf(merged_, conf::go_7day_stage(), conf::go_7day_stage_hefu()).rows()) {
        if (row.day == day) found.push_back(&row);
    }
    // Pairs compare `num` first and `sort` only on a tie: (10, 2) comes before (20, 1).
    std::ranges::stable_sort(found, {}, [](const GroupBuyRow* row) { return std::pair(row->num, row->sort); });
    return found;
}

const PayFeedbackRow* OpeningWeek::payFeedback(int activity, int award) {
    // The arguments are ids from packets, not the row's `id`, hence a search through the rows.
    return findIf(conf::pay_feedback_cfg().rows(),
                  [&](const PayFeedbackRow& row) { return row.activity == activity && row.award == award; });
}
