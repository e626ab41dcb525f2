#pragma once
// What other features may ask of the market.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace Market {

// Least answer: there is no market yet.
inline void reqSaleBuy(std::int64_t /*saleId*/) { say(LANG_FUNC_NOT_OPEN); }
inline void reqSaleCancel(std::int64_t /*saleId*/) { say(LANG_FUNC_NOT_OPEN); }

}
