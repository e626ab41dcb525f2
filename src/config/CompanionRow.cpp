/*
 * Provides the tables of sword spirits, escorted ladies and transformations.
 */
#include "config/CompanionRow.h"

#include "core/utils/TableLoader.h"

TABLE(jianchi_model, SwordSpiritRow)
TABLE(convoy_rand_award, BeautyRow)
TABLE(figure_cfg, TransformationRow)
