#pragma once
// Buying with real money. master().openRechargeUI() is the way in for players; features with goods of their own
// (gift packs, month cards) find them here and order them with buyFromList().

#include "core/managers/UIManager.h"

struct PayOrder;  // modules/sdk/WebLogic.h

enum RechargeTag { TAG_NIL, TAG_DISCOUNT, TAG_FIRSTDOUBLE };

struct RechargeGoods {
    int sortId = 0;  // its place in the server's list, from 1
    std::string item_id;
    double price = 0;
    std::string name, tips;  // tips: what is paid and given, for players
    int tagType = TAG_NIL;
    std::string nameRes, iconRes, giveRes;  // pictures
    std::string moneyType;
    int vip = 0;  // listed from this VIP level on
    std::int64_t gold = 0;
    std::int64_t firstGold = 0, plusGold = 0;  // gifts of the first and of each later purchase: negative ones are
                                               // gold, others bound gold
    std::int64_t ratio = 0;                    // gold for one unit of money, where the player chooses the amount

    bool isGold() const { return ratio > 0; }
};
using GoodsList = std::map<std::string, RechargeGoods>;  // by item_id

struct RechargeInfo {
    GoodsList goodsList, cashList, monthCardList;  // the recharge screen's, gift packs, month cards
    std::vector<std::string> firstPayList;         // what the player has bought already
    bool goodsDirty = true;                        // the list has to be fetched before use
    bool recharging = false;                       // the player waits for the list

    // False, and nothing changes, when the text is no list.
    bool setGoodsList(const std::string& json, const std::vector<std::string>& firstPay);
    bool isBought(const RechargeGoods& goods) const;
    std::int64_t goldFrom(const RechargeGoods& goods) const;  // what he gets now, with a gift in gold
    void reset() { goodsList.clear(), goodsDirty = true; }
};

namespace Event {
struct UpdateRechargeUI {};  // the list has come, or is no longer good
}

namespace Recharge {
void requestGoodsList();
void buyGoods(const RechargeGoods& goods);  // orders it; the phone's payment takes over
// Orders what `pick` finds among the goods. Where their list hasn't come yet, he waits for it.
void buyFromList(Call<std::optional<RechargeGoods>(const RechargeInfo&)> pick);
}

SCREEN(RechargeUI);
SCREEN(CashierUI, PayOrder);  // the payment of a desktop, with play money: only against the stand-in servers
