#include "config/SuiteRow.h"

#include "core/utils/TableLoader.h"

TABLE(suite_color_cfg, SuiteColorRow)
