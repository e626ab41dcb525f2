// Stamina: a team's run costs some. It comes back with time and with some levels, and can be bought.

#include "config/ItemDefine.h"
#include "config/SystemParamRow.h"
#include "config/VipRow.h"
#include "modules/dup/DupDefine.h"
#include "modules/dup/team/TeamServer.h"
#include "protocol/DupTeamProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

constexpr int fullStamina = 60, priceOfStamina = 20, purchasesWithoutVip = 1;
constexpr Attempts staminaPurchases{.function = DupDefine::MultiPlayerDupOpen, .free = 0};

struct Stamina {
    int points = fullStamina;  // what is bought or given may go beyond that
    std::int64_t nextAt = 0;   // when a point comes back; 0: it is full
    std::int64_t level = 0;    // the levels up to this one have given theirs
    bool isInRun = false;
    void begin(Player& player) { level = player.data.level; }
    RECORD(points, nextAt, level, isInRun)
};

// With the points that have come back by now.
static Stamina& staminaOf(Player& player) {
    Stamina& stamina = player.get<Stamina>();
    std::int64_t now = player.game.now(), interval = conf::systemParam(DupDefine::paramStaminaSeconds);
    if (stamina.nextAt == 0) stamina.nextAt = now + interval;
    for (; stamina.points < fullStamina && stamina.nextAt <= now; stamina.nextAt += interval) ++stamina.points;
    if (stamina.points >= fullStamina) stamina.nextAt = 0;
    return stamina;
}

static int maxPurchases(Player& player) {
    const VipRow* vip = conf::vip_data().find(player.data.vip);
    return vip ? vip->buy_physical : purchasesWithoutVip;
}

static void sendStamina(Player& player) {
    const Stamina& stamina = staminaOf(player);
    player.send(SC_MULTIDUP_STAMINA_INFO{{.maxStamina = fullStamina,
                                          .currStamina = stamina.points,
                                          .refreshStaminaTime = {stamina.nextAt},
                                          .cost = priceOfStamina,
                                          .buyTimes = staminaPurchases.bought(player),
                                          .maxBuyTimes = maxPurchases(player)}});
}

static void addStamina(Player& player, std::int64_t points) {
    staminaOf(player).points += int(points);
    sendStamina(player);
}

bool hasStaminaForRun(Player& player) {
    return player.isBot() || staminaOf(player).points >= conf::systemParam(DupDefine::paramStaminaCost);
}

void payStaminaForRun(Player& player) {
    if (player.isBot()) return;
    player.get<Stamina>().isInRun = true;
    addStamina(player, -conf::systemParam(DupDefine::paramStaminaCost));
}

void endStaminaOfRun(Player& player, bool isReturned) {
    bool wasInRun = std::exchange(player.get<Stamina>().isInRun, false);
    if (wasInRun && isReturned) addStamina(player, conf::systemParam(DupDefine::paramStaminaCost));
}

// Whose program was killed in a run finds no run any more.
static void resumeStamina(Player& player) {
    if (!player.play()) endStaminaOfRun(player, true);
    sendStamina(player);
}

static BuyStaminaResult buyStamina(Player& player) {
    if (staminaPurchases.bought(player) >= maxPurchases(player)) return BuyStaminaResult::noneLeft;
    if (staminaOf(player).points >= fullStamina) return BuyStaminaResult::isFull;
    if (!staminaPurchases.buy(player, maxPurchases(player), priceOfStamina)) return BuyStaminaResult::noGold;
    addStamina(player, conf::systemParam(DupDefine::paramStaminaBought));
    return BuyStaminaResult::bought;
}

static void onCSMulitdupBuyStamina(Player& player, const CS_MULITDUP_BUY_STAMINA&) {
    player.send(SC_MULTIDUP_BUY_STAMINA{buyStamina(player)});
}

// A quest or a handful of pills may lift him by several levels at once.
static void giveStaminaOfLevels(Player& player, std::int64_t reached) {
    std::int64_t before = std::exchange(player.get<Stamina>().level, reached);
    if (before == 0) before = reached - 1;  // a record of earlier days
    for (const LevelRow& row : conf::level_cfg().rows()) {
        if (row.id > before && row.id <= reached) addStamina(player, row.physical);
    }
}

static void onStaminaDeed(Player& player, const Deed& deed) {
    if (deed.what == Did::level) giveStaminaOfLevels(player, deed.amount);
    if (deed.what == Did::recharge) sendStamina(player);  // a higher VIP level may buy more
}

static void tellWhatCameBack(Game& game) {
    for (Player* player : game.online()) {
        std::int64_t nextAt = player->get<Stamina>().nextAt;
        if (nextAt != 0 && nextAt <= game.now()) sendStamina(*player);
    }
}

static const Feature dupStamina("dupStamina", [](Game& game) {
    game.on(onCSMulitdupBuyStamina);
    game.onEnter(resumeStamina);
    game.onNewDay(sendStamina);
    game.onDeed(onStaminaDeed);
    game.onClock(1, tellWhatCameBack);
    onAward(game, ITEM_STAMINA_ICON, addStamina);
    game.addCommand("stamina", [](Player& player, const Words& words) {
        addStamina(player, words.whole() - staminaOf(player).points);
    });
});

}
