#pragma once
// Accounts and payment are the phone's: it shows their screens, and what comes of them arrives here and goes on to the
// web service. It also hears how the player's character gets on.

#include "platform/base/Secret.h"

#include <cstdint>
#include <string>

struct PayOrder;  // modules/sdk/WebLogic.h

struct GoldChange {  // by a purchase in the shop
    std::int64_t buyGold = 0, buyBindGold = 0;
    std::int64_t leftGold = 0, leftBindGold = 0;
    int buyCount = 0;
    std::string itemName, desc;
};

namespace SdkUser {
void init();

void login();
void switchAccount();
void loginRsp(const std::string& uid, const Secret<std::string>& accessToken);  // the web login went well
void showFCM();                                                                 // how long one may play
void quit();  // only where the phone has a screen of its own for it

void payGoods(const PayOrder&);
void payGold(const PayOrder&);

void notifyCreateRole(std::int64_t createTime);
void notifyEnterGame();
void notifyLevelChange();
void notifyGoldChange(const GoldChange&);

// Each of these once for an account; later calls do nothing.
void notifyNewHandFinished();
void notifyNewHandLevel(int level);
void notifyVipLevelFinished(int targetVip);
}
