#include "config/VipRow.h"

#include "core/utils/TableLoader.h"

TABLE(vip_data, VipRow)

int conf::offlineExpRate(std::int64_t vipLevel) {
    const VipRow* row = vip_data().find(vipLevel);
    // 10000 in the row gives 2; a level without a row gives 1.
    return row ? row->exp_offline / 10000 + 1 : 1;
}
