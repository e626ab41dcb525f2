#pragma once

#include "core/managers/UIManager.h"

namespace Market {

void openMarketWindowUI();
void openMarketSellOperateUI(std::int64_t itemId);

// Buy an offer, or withdraw the player's own, without a confirmation.
void reqSaleBuy(std::int64_t saleId);
void reqSaleCancel(std::int64_t saleId);

}

SCREEN(MarketWindowUI);
SCREEN(MarketSellOperateUI, std::int64_t itemId);
