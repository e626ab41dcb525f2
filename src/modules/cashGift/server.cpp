#include "config/CashGiftRow.h"
#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/recharge/RechargeServer.h"
#include "protocol/CashGiftProtocol.h"
#include "server/Awards.h"
#include "server/Calendar.h"

namespace server {

static constexpr int textGoods = 50112002, textMail = 50112003, textMailBody = 50112004;
static constexpr std::int64_t prices[CashGiftRow::packs] = {2, 8, 20};

struct CashGifts {
    std::int64_t day = 0;               // the player's last day online
    std::vector<CashGiftState> states;  // the states on that day, one per pack
    RECORD(day, states)
};

static Awards awardsOfPack(const Player& player, int openDay, int pack) {
    return toAwards(conf::cashGiftOf(openDay, pack).awardsFor(openDay, player.data.level));
}

// Mails what the pack held on the day of the order.
static void mailPack(Player& player, int daysAgo, int pack) {
    Awards held = awardsOfPack(player, player.game.openDay() - daysAgo, pack);
    sendMail(player, lang(textMail), lang(textMailBody), held);
}

// Each new day has three new packs. Earlier packs that were paid for and not claimed are mailed.
static std::vector<CashGiftState>& packStatesOf(Player& player) {
    CashGifts& gifts = player.get<CashGifts>();
    int daysAgo = daysSince(player.game, gifts.day);
    if (daysAgo == 0) return gifts.states;
    gifts.day = player.game.dayStart();
    std::vector<CashGiftState> old = std::exchange(gifts.states, std::vector<CashGiftState>(CashGiftRow::packs));
    for (std::size_t i = 0; i < old.size(); ++i) {
        if (old[i] == CashGiftState::bought) mailPack(player, daysAgo, int(i) + 1);
    }
    return gifts.states;
}

static void tellPacks(Player& player) {
    SC_PLAYER_CASH_LIMIT limit;
    for (CashGiftState state : packStatesOf(player)) limit.list.push_back({int(limit.list.size()) + 1, state});
    player.send(limit);
}

static void onCSPlayerCashAwards(Player& player, const CS_PLAYER_CASH_AWARDS& claim) {
    std::vector<CashGiftState>& packs = packStatesOf(player);
    bool isPack = claim.typeId >= 1 && claim.typeId <= int(packs.size());
    if (isPack && packs[std::size_t(claim.typeId - 1)] == CashGiftState::bought) {
        packs[std::size_t(claim.typeId - 1)] = CashGiftState::taken;
        grant(player, awardsOfPack(player, player.game.openDay(), claim.typeId), BagSource::OTHER);
    }
    tellPacks(player);
}

template <int pack> static bool maySellPack(Player& player) {
    return packStatesOf(player)[pack - 1] == CashGiftState::canBuy;
}

// Mails the pack if it was paid for twice, or if the receipt comes on a later day, which has other packs.
template <int pack> static void deliverPack(Player& player, std::int64_t orderedAt) {
    bool isOfToday = orderedAt >= player.game.dayStart();
    if (isOfToday && maySellPack<pack>(player)) packStatesOf(player)[pack - 1] = CashGiftState::bought;
    else mailPack(player, dayNumberSince(player.game, orderedAt) - 1, pack);
    tellPacks(player);
}

template <int pack> static void sellPack(Game& game) {
    sellGoods(game, {.id = "cash" + std::to_string(prices[pack - 1]),
                     .money = prices[pack - 1],
                     .kind = GoodsKind::cashGift,
                     .name = textGoods,
                     .maySell = maySellPack<pack>,
                     .deliver = deliverPack<pack>});
}

static const Feature cashGift("cashGift", [](Game& game) {
    game.on(onCSPlayerCashAwards);
    game.onEnter(tellPacks);
    game.onNewDay(tellPacks);
    sellPack<1>(game);
    sellPack<2>(game);
    sellPack<3>(game);
});

}
