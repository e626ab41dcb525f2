// The wheel: a part of each payment goes into a pool, and some prizes are a share of it.

#include "modules/festivalGames/FestivalGamesServer.h"

namespace server {

static void tellWheelPrizes(Player& player) {
    player.send(SC_LUCKY_CONFIG{activityIdOf(FestivalGame::wheel), operatedEnd(player.game), GoldType::gold,
                                FestivalRules::oneGold, FestivalRules::tenGold, GoldType::gold,
                                FestivalRules::poolAtFirst, FestivalRules::poolRate, FestivalRules::freeAtFirst,
                                prizeListOf(FestivalGame::wheel), boxesOf(FestivalGame::wheel)});
}

static void payOutWheelAndTellProgress(Player& player) {
    Played& mine = festivalOf(player).wheel;
    payOut(player, mine);
    player.send(SC_LUCKY_PANEL{mine.draws, mine.free, player.game.world<FestivalWorld>().pool, takenBoxes(mine)});
}

void payOutWheelAndTellState(Player& player) {
    tellWheelPrizes(player);
    payOutWheelAndTellProgress(player);
}

static void onCSLuckyRandom(Player& player, const CS_LUCKY_RANDOM& request) {
    std::vector<DrawnPrize> drawn = draw(player, FestivalGame::wheel, request.count);
    player.send(SC_LUCKY_RANDOM{drawn.empty() ? 0 : festivalOf(player).wheel.unpaidGold, drawn});
}

static const Feature festivalWheel("festivalWheel", [](Game& game) {
    game.on(onCSLuckyRandom);
    game.on<CS_LUCKY_PANEL>([](Player& player, const auto&) { payOutWheelAndTellProgress(player); });
    game.on<CS_LUCKY_AWARD>([](Player& player, const auto&) { payOutWheelAndTellProgress(player); });
    game.on<CS_LUCKY_AWARD_TIMES>([](Player& player, const CS_LUCKY_AWARD_TIMES& request) {
        openBox(player, FestivalGame::wheel, request.boxTime);
        payOutWheelAndTellProgress(player);
    });
    game.on<CS_LUCKY_LOGS>(
        [](Player& player, const auto&) { tellWinners<SC_LUCKY_LOGS>(player, FestivalGame::wheel); });
});

}
