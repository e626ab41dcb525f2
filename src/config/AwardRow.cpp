#include "config/AwardRow.h"

#include "core/utils/TableLoader.h"

TABLE(award, AwardRow)
