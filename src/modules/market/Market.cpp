/*
 * Opens the market's screens, unless they are open already, and sends requests to buy or withdraw
 * an offer. The main window also has to pass the feature's gate.
 */
#include "modules/market/Market.h"

#include "config/VipRow.h"
#include "core/Client.h"
#include "modules/funcOpen/Gate.h"
#include "modules/market/MarketDefine.h"
#include "protocol/MarketProtocol.h"

void Market::openMarketWindowUI() {
    if (Gate().func(MARKET).checkOrSay() && !uiManager().isUIOpened(Screen::MarketWindowUI)) {
        uiManager().openUI(Screen::MarketWindowUI);
    }
}

void Market::openMarketSellOperateUI(std::int64_t itemId) {
    if (!uiManager().isUIOpened(Screen::MarketSellOperateUI)) uiManager().openUI(Screen::MarketSellOperateUI, itemId);
}

void Market::reqSaleBuy(std::int64_t saleId) { network().sendMsg(CS_SALE_BUY{saleId}); }
void Market::reqSaleCancel(std::int64_t saleId) { network().sendMsg(CS_SALE_CANCEL{saleId}); }

// 2000 ten-thousandths are a fifth of the price. Levels without a row pay that too.
int saleFee(int vipLevel) {
    const VipRow* row = conf::vip_data().find(vipLevel);
    return row ? row->sale_fee : VIP_0_FEE;
}
