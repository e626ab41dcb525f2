#pragma once
// Real money on the server. Gold is sold by the recharge itself; features add goods of their own:
//     sellGoods(game, {.id = "monthcard", .price = priceOfCard, .kind = GoodsKind::monthCard, .name = textCard,
//                      .maySell = mayBuyCard, .deliver = beginCard});

#include "server/Game.h"

namespace server {

enum class GoodsKind { cashGift, monthCard };  // the client's list in which the goods appear

// Goods without gold: they count for no recharge gift, no VIP level and no festival.
struct FeatureGoods {
    std::string id;
    std::int64_t (*price)() = nullptr;  // a function, as tables can't be read while features register
    GoodsKind kind{};
    int name = 0;                        // the name's text
    bool (*maySell)(Player&) = nullptr;  // asked before each order
    // After each payment the player must get something, even if maySell() is false by now.
    void (*deliver)(Player&, std::int64_t orderedAt) = nullptr;
};
void sellGoods(Game&, const FeatureGoods&);  // features add them at the start

// Has all effects of a payment: gold, VIP experience, and whatever counts recharges.
void rechargeGold(Player&, std::int64_t gold);

}
