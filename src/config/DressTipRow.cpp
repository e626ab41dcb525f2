#include "config/DressTipRow.h"

#include "core/utils/TableLoader.h"

TABLE(dress_tip, DressTipRow)
TABLE(dress_gift_cfg, DressGiftRow)
