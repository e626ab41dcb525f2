// The digging for gold: the player earns free tries by spending gold anywhere.

#include "modules/festivalGames/FestivalGamesServer.h"

namespace server {

// Sends the prices, prizes and boxes, while the player's progress travels separately in
// tellDigs().
static void tellDiggingPrizes(Player& player) {
    player.send(SC_SEARCHGOLD_DATA{.activityId = activityIdOf(FestivalGame::digging),
                                   .restTime = operatedEnd(player.game),
                                   .oneGold = FestivalRules::oneGold,
                                   .tenGold = FestivalRules::tenGold,
                                   .goldType = GoldType::gold,
                                   .freeTime = festivalOf(player).digging.free,
                                   .consumeForFree = FestivalRules::spentForFree,
                                   .rewardList = prizeListOf(FestivalGame::digging),
                                   .boxList = boxesOf(FestivalGame::digging)});
}

void tellDigs(Player& player) {
    const Played& mine = festivalOf(player).digging;
    player.send(SC_SEARCHGOLD_PANEL{.lotteryTime = mine.draws,
                                    .freeTime = mine.free,
                                    .gotBoxList = takenBoxes(mine),
                                    .dayFreeTime = FestivalRules::freePerDay});
}

// Hands over the prizes that draw() left in `unpaid`, then reports the progress. Every request
// that ends here therefore settles an earlier draw too.
static void payOutDiggingAndTellProgress(Player& player) {
    payOut(player, festivalOf(player).digging);
    tellDigs(player);
}

// For a client that has nothing yet: the prize list goes first, then the progress that refers to
// it.
void payOutDiggingAndTellState(Player& player) {
    tellDiggingPrizes(player);
    payOutDiggingAndTellProgress(player);
}

static const Feature festivalDigging("festivalDigging", [](Game& game) {
    // Opening the panel also settles a draw that the client left before its end.
    game.on<CS_SEARCHGOLD_PANEL>([](Player& player, const auto&) { payOutDiggingAndTellProgress(player); });
    // Here the client reports that the draw has been shown, so its prizes can be paid.
    game.on<CS_SEARCHGOLD_AWARD>([](Player& player, const auto&) { payOutDiggingAndTellProgress(player); });
    game.on<CS_SEARCHGOLD_RANDOM>([](Player& player, const CS_SEARCHGOLD_RANDOM& request) {
        // Only announces the prizes. They stay in `unpaid` until a later request pays them out.
        player.send(SC_SEARCHGOLD_RANDOM{draw(player, FestivalGame::digging, request.count)});
        // At 300 gold per free dig, spending 1000 can earn three. Paying out here instead would
        // hand over the prizes before the client has shown them.
        tellDigs(player);  // the client can't know the free digs that this payment has earned
    });
    game.on<CS_SEARCHGOLD_AWARD_TIMES>([](Player& player, const CS_SEARCHGOLD_AWARD_TIMES& request) {
        // The result needs no answer of its own: the progress sent next lists the taken boxes,
        // with this one among them if it was opened.
        openBox(player, FestivalGame::digging, request.boxTime);
        payOutDiggingAndTellProgress(player);
    });
    game.on<CS_SEARCHGOLD_LOGS>(
        [](Player& player, const auto&) { tellWinners<SC_SEARCHGOLD_LOGS>(player, FestivalGame::digging); });
});

}
