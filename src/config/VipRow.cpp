#include "config/VipRow.h"

#include "core/utils/TableLoader.h"

TABLE(vip_data, VipRow)
