#pragma once
// Real money on the server. Gold is sold by the recharge itself; features add goods of their own:
//     sellGoods(game, {.id = "monthcard", .money = 30, .kind = GoodsKind::monthCard, .name = textCard,
//                      .maySell = mayBuyCard, .deliver = beginCard});

#include "server/Game.h"

namespace server {

enum class GoodsKind { cashGift, monthCard };  // in which of the client's lists they stand

// Goods without gold: they count for no recharge gift, no VIP level and no festival.
struct FeatureGoods {
    std::string id;
    std::int64_t money = 0;
    GoodsKind kind{};
    int name = 0;                        // a text
    bool (*maySell)(Player&) = nullptr;  // asked when he orders
    // He has paid, perhaps for two orders at once, or on another day: he always gets something, by mail if need be.
    void (*deliver)(Player&, std::int64_t orderedAt) = nullptr;
};
void sellGoods(Game&, const FeatureGoods&);  // features add them at the start

// What a payment does, without the payment: gold, VIP experience, and all that asks how much was recharged.
void rechargeGold(Player&, std::int64_t gold);

}
