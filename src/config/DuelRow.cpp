/*
 * Provides the duel's stages and the chests for consecutive wins.
 */
#include "config/DuelRow.h"

#include "core/utils/TableLoader.h"

TABLE(cross_1v1_stage, DuelStageRow)
TABLE(cross_1v1_win_ctn, DuelWinsRow)
