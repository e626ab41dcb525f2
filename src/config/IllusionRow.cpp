#include "config/IllusionRow.h"

#include "core/utils/TableLoader.h"

TABLE(illusion_active_cfg, IllusionRow)
TABLE(illusion_star_cfg, IllusionStarRow)
