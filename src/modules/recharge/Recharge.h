#pragma once
// Buying with real money. master().openRechargeUI() opens the shop; gift packs and month cards are sold with
// buyFromList().

#include "core/Kept.h"
#include "core/managers/UIManager.h"

struct PayOrder;  // modules/sdk/WebLogic.h

enum RechargeTag { TAG_NIL, TAG_DISCOUNT, TAG_FIRSTDOUBLE };

struct RechargeGoods {
    int sortId = 0;  // position in the server's list, from 1
    std::string item_id;
    double price = 0;
    std::string name, tips;  // tips: price and contents, for players
    int tagType = TAG_NIL;
    std::string nameRes, iconRes, giveRes;  // pictures
    std::string moneyType;
    int vip = 0;  // listed from this VIP level on
    std::int64_t gold = 0;
    std::int64_t firstGold = 0, plusGold = 0;  // first and later bonus: negative is gold, positive is bound gold
    std::int64_t ratio = 0;                    // gold per unit of money; 0: the amount is fixed

    bool isCustomAmount() const { return ratio > 0; }
};
using GoodsList = std::map<std::string, RechargeGoods>;  // by item_id

struct RechargeInfo : NewAtLogin {
    GoodsList goodsList, cashList, monthCardList;  // goods on the recharge screen, gift packs, month cards
    std::vector<std::string> firstPayList;         // ids of goods bought before
    bool goodsDirty = true;                        // the list must be requested before use

    // False if the text is no list: nothing changes.
    bool setGoodsList(const std::string& json, const std::vector<std::string>& firstPay);
    bool isBought(const RechargeGoods& goods) const;
    std::int64_t goldFrom(const RechargeGoods& goods) const;  // with the current bonus in gold
    void reset() {
        goodsList.clear();
        goodsDirty = true;
    }
};
inline RechargeInfo& rechargeInfo() { return kept<RechargeInfo>(); }

namespace Event {
struct UpdateRechargeUI {};  // the list has arrived, or is outdated
}

namespace Recharge {
void requestGoodsList();
void buyGoods(const RechargeGoods& goods);  // orders them; then the phone's payment starts
// Orders the goods that `pick` finds. If it finds none, requests the list again and tries once more.
void buyFromList(Call<std::optional<RechargeGoods>(const RechargeInfo&)> pick);
}

SCREEN(RechargeUI);
SCREEN(CashierUI, PayOrder);
