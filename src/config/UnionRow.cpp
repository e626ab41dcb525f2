/*
 * Ties the faction war's tables to their row types and picks a city's boss by world level.
 */
#include "config/UnionRow.h"

#include "core/utils/TableLoader.h"

TABLE(gvg_cfg, GvgMapRow)
TABLE(gvg_position_cfg, GvgPositionRow)
TABLE(gvg_boss_cfg, GvgBossRow)
TABLE(gvg_together_cfg, GvgTogetherRow)
TABLE(gvg_ranking_cfg, GvgRankingRow)
TABLE(gvg_score_cfg, GvgScoreRow)
TABLE(gvg_personal_task_cfg, GvgPersonalTaskRow)
TABLE(gvg_camp_task_cfg, GvgCampTaskRow)
TABLE(military_rank_cfg, MilitaryRankRow)
TABLE(gvg_cs_ranking_cfg, GvgWeekRankingRow)
TABLE(gvg_raiders_cfg, GvgRaidersRow)
TABLE(talent_data, TalentRow)

int GvgMapRow::bossAt(std::int64_t worldLevel) const {
    int tid = tiers.empty() ? 0 : tiers[0].tid;
    // There is no early exit, so tiers must ascend. With tiers at 0, 50 and 80, level 50 still
    // gets the first, level 60 the second.
    for (const GvgBossTier& tier : tiers) {
        if (tier.worldLevel < worldLevel) tid = tier.tid;
    }
    return tid;
}
