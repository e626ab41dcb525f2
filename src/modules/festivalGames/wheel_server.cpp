// The wheel: a part of each payment goes into a pool, and some prizes are a share of it.

#include "modules/festivalGames/FestivalGamesServer.h"

namespace server {

// Sends what doesn't depend on the player: prices, pool rules, prizes and boxes. The player's own
// progress goes out separately, in SC_LUCKY_PANEL.
static void tellWheelPrizes(Player& player) {
    player.send(SC_LUCKY_CONFIG{.activityId = activityIdOf(FestivalGame::wheel),
                                .restTime = operatedEnd(player.game),
                                .goldType = GoldType::gold,
                                .oneGold = FestivalRules::oneGold,
                                .tenGold = FestivalRules::tenGold,
                                .poolGoldType = GoldType::gold,
                                .poolInitGold = FestivalRules::poolAtFirst,
                                .poolRate = FestivalRules::poolRate,
                                .initFreeTime = FestivalRules::freeAtFirst,
                                .rewardList = prizeListOf(FestivalGame::wheel),
                                .boxList = boxesOf(FestivalGame::wheel)});
}

static void payOutWheelAndTellProgress(Player& player) {
    Played& mine = festivalOf(player).wheel;
    // Comes before the message, and mine is a reference, so the numbers sent are those after the
    // payout.
    payOut(player, mine);
    player.send(SC_LUCKY_PANEL{.lotteryTime = mine.draws,
                               .freeTime = mine.free,
                               .poolGold = player.game.world<FestivalWorld>().pool,
                               .gotBoxList = takenBoxes(mine)});
}

void payOutWheelAndTellState(Player& player) {
    tellWheelPrizes(player);
    payOutWheelAndTellProgress(player);
}

static void onCSLuckyRandom(Player& player, const CS_LUCKY_RANDOM& request) {
    // Must run before unpaidGold is read for the reply. If nothing was drawn, the reply still goes
    // out, with 0 and an empty list.
    std::vector<DrawnPrize> drawn = draw(player, FestivalGame::wheel, request.count);
    player.send(SC_LUCKY_RANDOM{drawn.empty() ? 0 : festivalOf(player).wheel.unpaidGold, drawn});
}

static const Feature festivalWheel("festivalWheel", [](Game& game) {
    game.on(onCSLuckyRandom);
    // A panel request pays out as well, so a reward whose CS_LUCKY_AWARD never came is settled the
    // next time the panel is asked for.
    game.on<CS_LUCKY_PANEL>([](Player& player, const auto&) { payOutWheelAndTellProgress(player); });
    game.on<CS_LUCKY_AWARD>([](Player& player, const auto&) { payOutWheelAndTellProgress(player); });
    game.on<CS_LUCKY_AWARD_TIMES>([](Player& player, const CS_LUCKY_AWARD_TIMES& request) {
        // The box is opened first, so that takenBoxes in the progress message can already include
        // it.
        openBox(player, FestivalGame::wheel, request.boxTime);
        payOutWheelAndTellProgress(player);
    });
    game.on<CS_LUCKY_LOGS>(
        [](Player& player, const auto&) { tellWinners<SC_LUCKY_LOGS>(player, FestivalGame::wheel); });
});

}
