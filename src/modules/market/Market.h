#pragma once
// What other features may ask of the market, where players sell each other things for gold.

#include "core/managers/UIManager.h"

namespace Market {

void openMarketWindowUI();
void openMarketSellOperateUI(std::int64_t itemId);  // offers a pile of the bag

// The buttons of tips and of the comparison. The server answers; nothing is asked before.
void reqSaleBuy(std::int64_t saleId);
void reqSaleCancel(std::int64_t saleId);

}

SCREEN(MarketWindowUI);
SCREEN(MarketSellOperateUI, std::int64_t itemId);
