// The pyramid: each draw wins a prize of an open level. Some prizes open the level above.

#include "modules/festivalGames/FestivalGamesServer.h"

namespace server {

// festivalOf comes first, so that a new week has already replaced the record before its fields are
// read.
void tellPyramid(Player& player) {
    const FestivalRecord& mine = festivalOf(player);
    player.send(SC_PYRAMID_DATA{.activityId = activityIdOf(FestivalGame::pyramid),
                                .restTime = operatedEnd(player.game),
                                .freeTime = mine.pyramid.free,
                                .level = mine.level,
                                .oneGold = FestivalRules::oneGold,
                                .tenGold = FestivalRules::tenGold,
                                .chargeForFree = FestivalRules::rechargeForFree,
                                .rewardList = prizeListOf(FestivalGame::pyramid),
                                .pay = mine.pay,
                                .cost = mine.cost,
                                .goldType = GoldType::gold});
}

// The index of the first row that ends at or after the place is taken from 5. Place 0 is level 5,
// places 1 to 3 are level 4, and places 16 to 24 are level 1. Place 5, for example, stops at 8,
// which has index 2, so its level is 3.
static int levelOfPlace(std::size_t place) {  // places are counted from the top
    constexpr int pyramidLevels = 5;
    constexpr std::size_t lastOfRow[] = {0, 3, 8, 15, 24};
    return pyramidLevels - int(std::ranges::lower_bound(lastOfRow, place) - lastOfRow);
}

// A prize opens a level only from the level just below it. The top prize leads back to the first level.
static GamePrize drawFromPyramid(Player& player, int& level, const Awards& won) {
    std::vector<const FestivalPrizeRow*> all = prizesOf(FestivalGame::pyramid), eligible;
    for (std::size_t place = 0; place < all.size(); ++place) {
        // The batch is granted only after its last draw, so `won` has to tell isOfUse what the
        // earlier draws have brought.
        if (levelOfPlace(place) <= level && isOfUse(player, *all[place], won)) eligible.push_back(all[place]);
    }
    GamePrize prize = prizeOf(drawOne(player.game, eligible));
    // At level 2 a prize with canUp 3 rises, and one with canUp 4 doesn't. Its canUp is then
    // zeroed, so that the answer reports no rise that didn't happen.
    bool rises = prize.canUp == level + 1 || prize.canUp == 1;
    if (rises) level = prize.canUp;
    else prize.canUp = 0;
    return prize;
}

static void onCSLottery(Player& player, const CS_LOTTERY& request) {
    FestivalRecord& mine = festivalOf(player);
    auto refuse = [&](GameAnswer result) {
        player.send(SC_LOTTERY_RESULT{.result = result, .freeTime = mine.pyramid.free, .level = mine.level});
    };
    if (request.count != 1 && request.count != tenDraws) return refuse(GameAnswer::wrongRequest);
    if (!payFor(player, FestivalGame::pyramid, request.count)) return refuse(GameAnswer::cantPay);
    SC_LOTTERY_RESULT answer;
    Awards awards;
    for (int i = 0; i < request.count; ++i) {
        // The level is changed in place, so the fourth draw of ten already uses a level that the
        // third has opened.
        GamePrize prize = drawFromPyramid(player, mine.level, awards);
        awards.push_back({.itemTId = prize.itemId, .cnt = prize.cnt});
        answer.rewardList.push_back(prize);
    }
    grant(player, awards, BagSource::OTHER);
    addWinner(player, FestivalGame::pyramid, answer.rewardList);
    answer.freeTime = mine.pyramid.free;
    answer.level = mine.level;
    player.send(answer);
}

static const Feature festivalPyramid("festivalPyramid", [](Game& game) {
    game.on(onCSLottery);
    game.on<CS_PYRAMID_RECORD>(
        [](Player& player, const auto&) { tellWinners<SC_PYRAMID_RECORD>(player, FestivalGame::pyramid); });
});

}
