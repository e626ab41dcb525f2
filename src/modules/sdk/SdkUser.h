#pragma once
// Accounts and payment are handled by the phone: it shows their screens, and its results go on to the web service.

#include "platform/base/Secret.h"

#include <cstdint>
#include <string>

struct PayOrder;  // modules/sdk/WebLogic.h

struct GoldChange {  // gold spent on a purchase in the shop
    std::int64_t buyGold = 0, buyBindGold = 0;
    std::int64_t leftGold = 0, leftBindGold = 0;
    int buyCount = 0;
    std::string itemName, desc;
};

namespace SdkUser {
void init();

void login();
void switchAccount();
// Tells the phone that the web login has succeeded.
void loginRsp(const std::string& uid, const Secret<std::string>& accessToken);
void showFCM();  // shows the limit on playing time
void quit();     // opens the phone's own screen for quitting, if it has one

void payGoods(const PayOrder&);
void payGold(const PayOrder&);

void notifyCreateRole(std::int64_t createTime);
void notifyEnterGame();
void notifyLevelChange();
void notifyGoldChange(const GoldChange&);

// Each is sent once per account and level; later calls do nothing.
void notifyNewHandFinished();
void notifyNewHandLevel(int level);
void notifyVipLevelFinished(int targetVip);
}
