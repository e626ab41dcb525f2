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
    std::int64_t begin = 0, end = 0;  // the card's first day, and the day after its last (Game::today)
    std::int64_t taken = 0;           // the latest day whose award was taken or mailed
    RECORD(begin, end, taken)
};

static MonthCard& cardOf(Player& player) {
    MonthCard& card = player.get<MonthCard>();
    if (!isFirstSecond(card.end)) return card;
    std::int64_t days = (card.end - card.begin + secondsOfDay / 2) / secondsOfDay;
    for (std::int64_t* day : {&card.begin, &card.taken}) *day = player.game.today() - daysSince(player.game, *day);
    card.end = card.begin + days;
    return card;
}

static int daysLeft(Player& player) { return int(std::max<std::int64_t>(0, cardOf(player).end - player.game.today())); }

static bool isTaken(Player& player) { return cardOf(player).taken >= player.game.today(); }

// Every day of the card is paid for, so unclaimed awards are mailed, also for days without a login.
static void mailForgottenDays(Player& player) {
    constexpr int textMail = 50145003, textMailBody = 50145004;
    MonthCard& card = cardOf(player);
    std::int64_t from = std::max(card.begin, card.taken + 1),
                 to = std::min<std::int64_t>(card.end, player.game.today());
    if (from >= to) return;
    card.taken = to - 1;
    Awards left;
    for (; from < to; ++from) std::ranges::copy(awardsOf(player.game, monthCardAward), std::back_inserter(left));
    mailWhatIsLeft(player, textMail, textMailBody, left);
}

static void tellCard(Player& player) {
    mailForgottenDays(player);
    int left = daysLeft(player);
    SC_MONTH_CARD_INFO info{.reward_status = MONTH_STATE_BUY, .remain_day = left};
    if (left > 0) {
        info.reward_status = isTaken(player) ? MONTH_STATE_GOT : MONTH_STATE_GET;
        info.now_day = daysSince(player.game, cardOf(player).begin) + 1;
    }
    player.send(info);
}

static void onCSGetMonthCardAward(Player& player, const CS_GET_MONTH_CARD_AWARD&) {
    if (daysLeft(player) > 0 && !isTaken(player)) {
        cardOf(player).taken = player.game.today();
        grant(player, awardsOf(player.game, monthCardAward), BagSource::MONTH_CARD_WELFARE);
    }
    tellCard(player);
}

static bool maySellCard(Player& player) {
    return daysLeft(player) == 0 || (isTaken(player) && daysLeft(player) <= daysToBuyAgain);
}

static void deliverCard(Player& player, std::int64_t) {
    mailForgottenDays(player);
    MonthCard& card = cardOf(player);
    int today = player.game.today();
    if (card.end <= today) card.begin = card.end = today;
    card.end += MONTH_MAX_DAY;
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
