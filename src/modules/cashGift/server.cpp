#include "config/CashGiftRow.h"
#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/recharge/RechargeServer.h"
#include "protocol/CashGiftProtocol.h"
#include "server/Awards.h"
#include "server/Calendar.h"

namespace server {

static constexpr int textGoods = 50112002, textMail = 50112003, textMailBody = 50112004;

struct CashGifts {
    std::int64_t day = 0;               // the player's last day online
    std::vector<CashGiftState> states;  // the states on that day, one per pack
    RECORD(day, states)
};

static Awards awardsOfPack(const Player& player, int openDay, int pack) {
    return toAwards(conf::cashGiftOf(openDay, pack).awardsFor(openDay, player.data.level));
}

// Mails what that day's pack holds at the player's present level.
static void mailPack(Player& player, int daysAgo, int pack) {
    Awards held = awardsOfPack(player, player.game.openDay() - daysAgo, pack);
    sendMail(player, lang(textMail), lang(textMailBody), held);
}

// Each new day has three new packs. Earlier packs that were paid for and not claimed are mailed.
static void startDay(Player& player) {
    CashGifts& gifts = player.get<CashGifts>();
    int daysAgo = daysSince(player.game, gifts.day);
    if (daysAgo == 0) return;
    gifts.day = player.game.today();
    std::vector<CashGiftState> old = std::exchange(gifts.states, std::vector<CashGiftState>(CashGiftRow::packs));
    for (std::size_t i = 0; i < old.size(); ++i) {
        if (old[i] == CashGiftState::bought) mailPack(player, daysAgo, int(i) + 1);
    }
}

static void tellPacks(Player& player) {
    startDay(player);
    SC_PLAYER_CASH_LIMIT limit;
    for (CashGiftState state : player.get<CashGifts>().states)
        limit.list.push_back({int(limit.list.size()) + 1, state});
    player.send(limit);
}

static void onCSPlayerCashAwards(Player& player, const CS_PLAYER_CASH_AWARDS& claim) {
    startDay(player);
    std::vector<CashGiftState>& packs = player.get<CashGifts>().states;
    bool isPack = claim.typeId >= 1 && claim.typeId <= int(packs.size());
    if (isPack && packs[std::size_t(claim.typeId - 1)] == CashGiftState::bought) {
        packs[std::size_t(claim.typeId - 1)] = CashGiftState::taken;
        grant(player, awardsOfPack(player, player.game.openDay(), claim.typeId), BagSource::OTHER);
    }
    tellPacks(player);
}

template <int pack> static bool maySellPack(Player& player) {
    const CashGifts& gifts = player.get<CashGifts>();
    bool isNewDay = daysSince(player.game, gifts.day) != 0;  // all packs are new
    return isNewDay || gifts.states[pack - 1] == CashGiftState::canBuy;
}

// Mails the pack if it was paid for twice, or if the receipt comes on a later day, which has other packs.
template <int pack> static void deliverPack(Player& player, std::int64_t orderedAt) {
    startDay(player);
    bool isOfToday = orderedAt >= player.game.dayStart();
    if (isOfToday && maySellPack<pack>(player)) player.get<CashGifts>().states[pack - 1] = CashGiftState::bought;
    else mailPack(player, dayNumberSince(player.game, orderedAt) - 1, pack);
    tellPacks(player);
}

// A pack costs the same on all days. Saved orders have its id.
template <int pack> static std::int64_t priceOfPack() { return conf::cashGiftOf(1, pack).price; }

template <int pack> static void sellPack(Game& game, const char* id) {
    sellGoods(game, {.id = id,
                     .price = priceOfPack<pack>,
                     .kind = GoodsKind::cashGift,
                     .name = textGoods,
                     .maySell = maySellPack<pack>,
                     .deliver = deliverPack<pack>});
}

static const Feature cashGift("cashGift", [](Game& game) {
    game.on(onCSPlayerCashAwards);
    game.onEnter(tellPacks);
    game.onNewDay(tellPacks);
    sellPack<1>(game, "cash2");
    sellPack<2>(game, "cash8");
    sellPack<3>(game, "cash20");
});

}
