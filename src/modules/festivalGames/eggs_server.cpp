// The eggs: each holds a prize from the start, and new ones can be laid.

#include "modules/festivalGames/FestivalGamesServer.h"

namespace server {

// Both the charge and the price shown to the client come from these constants, so they can't drift
// apart.
static constexpr std::int64_t eggGold = 100, resetGold = 50;

static std::vector<const FestivalPrizeRow*> usefulPrizes(Player& player) {
    std::vector<const FestivalPrizeRow*> rows = prizesOf(FestivalGame::eggs);
    std::erase_if(rows, [&](const FestivalPrizeRow* row) { return !isOfUse(player, *row); });
    return rows;
}

// Replaces the whole set, opened or not, and fixes each egg's prize now rather than when it is
// hit. Ordinary prizes may repeat within a set.
static void layEggs(Player& player) {
    FestivalRecord& mine = festivalOf(player);
    std::vector<const FestivalPrizeRow*> rows = usefulPrizes(player);
    mine.laid.clear();
    for (int i = 0; i < eggsInAll; ++i) {
        const FestivalPrizeRow& row = drawOne(player.game, rows);
        mine.laid.push_back({row.id});
        // Once a best prize is laid, all best rows leave the draw, so a set holds at most one.
        if (row.is_best) std::erase_if(rows, [](const FestivalPrizeRow* other) { return other->is_best != 0; });
    }
}

static void tellEggPrizes(Player& player) {
    player.send(SC_KICKEGG_DATA{.activityId = activityIdOf(FestivalGame::eggs),
                                .restTime = operatedEnd(player.game),
                                .goldType = GoldType::gold,
                                .resetGold = resetGold,
                                .oneGold = eggGold,
                                .boxList = boxesOf(FestivalGame::eggs),
                                .rewardList = prizeListOf(FestivalGame::eggs),
                                .initFreeTime = FestivalRules::freeAtFirst});
}

static void tellEggPanel(Player& player) {
    FestivalRecord& mine = festivalOf(player);
    // The first look at the panel lays the first set at no cost. Until then there is nothing to
    // open, and requests to do so are refused.
    if (mine.laid.empty()) layEggs(player);
    SC_KICKEGG_PANEL_DATA panel{
        .lotteryTime = mine.eggs.draws, .freeTime = mine.eggs.free, .gotBoxList = takenBoxes(mine.eggs)};
    for (int i = 0; i < std::ssize(mine.laid); ++i) {
        const LaidEgg& egg = mine.laid[std::size_t(i)];
        const FestivalPrizeRow* row = conf::festival_prize().find(egg.prize);
        // Eggs are numbered from 1, and the client sends this number back to open one. It is told
        // the egg's rank, but not the prize inside.
        panel.rewardState.push_back({i + 1, row ? row->is_best : 0, egg.isOpened});
    }
    player.send(panel);
}

void tellEggs(Player& player) {
    tellEggPrizes(player);
    tellEggPanel(player);
}

// If the player has got the egg's prize elsewhere by now, another of the same rank replaces it.
static const FestivalPrizeRow* prizeIn(Player& player, const LaidEgg& egg) {
    // A null result means that the row has left the table, and open() then skips the prize. The
    // replacement is drawn only from prizes that are still of use.
    const FestivalPrizeRow* row = conf::festival_prize().find(egg.prize);
    if (!row || isOfUse(player, *row)) return row;
    std::vector<const FestivalPrizeRow*> rows = usefulPrizes(player);
    std::erase_if(rows, [row](const FestivalPrizeRow* other) { return other->is_best != row->is_best; });
    return &drawOne(player.game, rows);
}

// The common end of both ways to open. The caller must have checked that the eggs are whole and
// taken the payment. The pointers lead into the player's `laid`, so that list mustn't be refilled
// or grow before this returns.
static void open(Player& player, const std::vector<LaidEgg*>& chosen) {
    SC_KICKEGG_OPENONE answer;
    Awards awards;
    for (LaidEgg* egg : chosen) {
        egg->isOpened = true;
        const FestivalPrizeRow* row = prizeIn(player, *egg);
        if (!row) continue;  // the prize was removed from the table
        awards.push_back({.itemTId = row->item_id, .cnt = row->cnt});
        answer.rewardList.push_back(prizeOf(*row));
    }
    // Counts each chosen egg, even one whose prize was removed, since the player has paid for the
    // hit. These draws bring the boxes closer.
    festivalOf(player).eggs.draws += int(chosen.size());
    grant(player, awards, BagSource::OTHER);
    addWinner(player, FestivalGame::eggs, answer.rewardList);
    player.send(answer);
}

// Either free hits cover all the eggs or gold does. With 5 free hits, 3 eggs leave 2 and cost
// nothing; with 2 free hits, 3 eggs cost 300 gold and both hits remain.
static bool payForEggs(Player& player, int eggs) {
    int& free = festivalOf(player).eggs.free;
    if (free < eggs) return player.pay(UPDATE_GOLD, eggGold * eggs);
    free -= eggs;
    return true;
}

static void onCSKickeggOpenone(Player& player, const CS_KICKEGG_OPENONE& request) {
    FestivalRecord& mine = festivalOf(player);
    // Here awardId is the egg's place counted from 1, not a prize's number: 1 means laid[0]. The
    // range is checked before the list is indexed.
    LaidEgg* egg = request.awardId >= 1 && request.awardId <= std::ssize(mine.laid)
                       ? &mine.laid[std::size_t(request.awardId - 1)]
                       : nullptr;
    // Checked before the payment, so that a refused request costs nothing.
    if (!egg || egg->isOpened) return player.send(SC_KICKEGG_OPENONE{GameAnswer::wrongRequest});
    if (!payForEggs(player, 1)) return player.send(SC_KICKEGG_OPENONE{GameAnswer::cantPay});
    open(player, {egg});
}

// Opens all the remaining eggs or none. The answer is the same message as for a single egg,
// because both go through open().
static void onCSKickeggOpenall(Player& player, const CS_KICKEGG_OPENALL&) {
    std::vector<LaidEgg*> whole;
    for (LaidEgg& egg : festivalOf(player).laid) {
        if (!egg.isOpened) whole.push_back(&egg);
    }
    // Without this check, zero eggs would count as paid for and bring an empty answer.
    if (whole.empty()) return player.send(SC_KICKEGG_OPENONE{GameAnswer::wrongRequest});
    if (!payForEggs(player, int(whole.size()))) return player.send(SC_KICKEGG_OPENONE{GameAnswer::cantPay});
    open(player, whole);
}

static void onCSKickeggReset(Player& player, const CS_KICKEGG_RESET&) {
    bool isPaid = player.pay(UPDATE_GOLD, resetGold);  // gold only: a free opening is worth more
    // The old eggs stay if the payment fails. The answer carries only the result, and the new set
    // is sent when the client asks for the panel.
    if (isPaid) layEggs(player);
    player.send(SC_KICKEGG_RESET{isPaid ? GameAnswer::done : GameAnswer::cantPay});
}

// Unlike the digging, the eggs grant their prizes as soon as they are opened, so no handler here
// has to settle an earlier draw.
static const Feature festivalEggs("festivalEggs", [](Game& game) {
    game.on(onCSKickeggOpenone);
    game.on(onCSKickeggOpenall);
    game.on(onCSKickeggReset);
    game.on<CS_KICKEGG_PANEL_DATA>([](Player& player, const auto&) { tellEggPanel(player); });
    game.on<CS_KICKEGG_GET_BOXAWARD>([](Player& player, const CS_KICKEGG_GET_BOXAWARD& request) {
        bool isOpened = openBox(player, FestivalGame::eggs, request.boxTime);
        // Reports only success or refusal; the list of taken boxes comes with the panel.
        player.send(SC_KICKEGG_GET_BOXAWARD{isOpened ? GameAnswer::done : GameAnswer::wrongRequest});
    });
    game.on<CS_KICKEGG_RECORD>(
        [](Player& player, const auto&) { tellWinners<SC_KICKEGG_RECORD>(player, FestivalGame::eggs); });
});

}
