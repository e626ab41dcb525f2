/*
 * Defines the accessor to the score awards of the camps' battlefield.
 */
#include "config/CampRow.h"

#include "core/utils/TableLoader.h"

TABLE(bf_tri_task_award_config, CampStageRow)
