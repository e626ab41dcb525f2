// A card pays on each of its thirty days, beginning with the day of purchase. In its last days the next card can be
// bought, and extends it.

#include "modules/chat/ChatServer.h"
#include "modules/recharge/RechargeServer.h"
#include "protocol/MonthCardProtocol.h"
#include "server/Awards.h"
#include "server/Calendar.h"

namespace server {

static constexpr int textGoods = 50145001;
static constexpr int MONTH_MAX_DAY = 30;

struct MonthCard {
    std::int64_t begin = 0, end = 0;  // the start of the card's first day, and of the day after its last
    std::int64_t taken = 0;           // the start of the latest day whose award was taken or mailed
    RECORD(begin, end, taken)
};

static int daysLeft(Player& player) {
    std::int64_t left = player.get<MonthCard>().end - player.game.dayStart();
    return int(std::max<std::int64_t>(0, (left + secondsOfDay / 2) / secondsOfDay));
}

static bool isTaken(Player& player) { return daysSince(player.game, player.get<MonthCard>().taken) <= 0; }

// Every day of the card is paid for, so unclaimed awards are mailed, also for days without a login.
static void mailForgottenDays(Player& player) {
    constexpr int textMail = 50145003, textMailBody = 50145004;
    MonthCard& card = player.get<MonthCard>();
    std::int64_t from = std::max(card.begin, card.taken + secondsOfDay),
                 to = std::min(card.end, player.game.dayStart());
    std::int64_t days = (to - from + secondsOfDay / 2) / secondsOfDay;
    if (card.end == 0 || days <= 0) return;
    card.taken = to - secondsOfDay;
    Awards left;
    for (; days > 0; --days) std::ranges::copy(awardsOf(player.game, monthCardAward), std::back_inserter(left));
    mailWhatIsLeft(player, textMail, textMailBody, left);
}

static void tellCard(Player& player) {
    mailForgottenDays(player);
    int left = daysLeft(player);
    SC_MONTH_CARD_INFO info{.reward_status = MONTH_STATE_BUY, .remain_day = left};
    if (left > 0) {
        info.reward_status = isTaken(player) ? MONTH_STATE_GOT : MONTH_STATE_GET;
        info.now_day = daysSince(player.game, player.get<MonthCard>().begin) + 1;
    }
    player.send(info);
}

static void onCSGetMonthCardAward(Player& player, const CS_GET_MONTH_CARD_AWARD&) {
    if (daysLeft(player) > 0 && !isTaken(player)) {
        player.get<MonthCard>().taken = player.game.dayStart();
        grant(player, awardsOf(player.game, monthCardAward), BagSource::MONTH_CARD_WELFARE);
    }
    tellCard(player);
}

static bool maySellCard(Player& player) {
    return daysLeft(player) == 0 || (isTaken(player) && daysLeft(player) <= daysToBuyAgain);
}

static void deliverCard(Player& player, std::int64_t) {
    mailForgottenDays(player);
    MonthCard& card = player.get<MonthCard>();
    std::int64_t today = player.game.dayStart();
    if (card.end <= today) card.begin = card.end = today;
    card.end += MONTH_MAX_DAY * secondsOfDay;
    tellCard(player);
}

static std::int64_t priceOfCard() { return 30; }

static const Feature monthCard("monthCard", [](Game& game) {
    game.on(onCSGetMonthCardAward);
    game.onEnter(tellCard);
    game.onNewDay(tellCard);
    sellGoods(game, {.id = "monthcard",
                     .price = priceOfCard,
                     .kind = GoodsKind::monthCard,
                     .name = textGoods,
                     .maySell = maySellCard,
                     .deliver = deliverCard});
});

}
