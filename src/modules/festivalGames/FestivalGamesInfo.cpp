/*
 * Works out what the festival pages need to know from the last state received: prices, gold owned,
 * boxes ready to claim, whether a game has something to collect. One kept FestivalGamesInfo holds
 * a separate state for each game, and of() gives access to the part that they share. A state with
 * no prizes counts as not running, which is also how close() leaves it.
 */
#include "modules/festivalGames/FestivalGamesInfo.h"

#include "core/Kept.h"
#include "core/ui/Purse.h"
#include "modules/festivalGames/FestivalGamesDefine.h"
#include "modules/festivalGames/ui/GamePage.h"

FestivalGamesInfo& festivalGames() { return kept<FestivalGamesInfo>(); }

// The keys stand in the order of the enumerators, which index them.
const char* keyOf(FestivalGame game) {
    constexpr const char* keys[] = {"PYRAMID", "LUCKYTURNPLATE", "KICKEGG", "SEARCHGOLD"};
    return keys[int(game)];
}

const GamePrize* FestivalGameState::prize(int awardId) const {
    return findIn(rewardList, awardId, &GamePrize::awardId);
}

const GameBox* FestivalGameState::box(int boxTime) const { return findIn(boxList, boxTime, &GameBox::boxTime); }

bool FestivalGameState::isTaken(const GameBox& box) const {
    return contains(gotBoxList, box.boxTime, &GotBox::boxTime);
}

bool FestivalGameState::canGetBox() const {
    return std::ranges::any_of(boxList, [&](const GameBox& box) { return isReached(box) && !isTaken(box); });
}

// Free draws lower the price in proportion: with tenGold 1000 and 3 free draws, 1000 * 7 / 10 =
// 700. Multiplying first keeps the division from losing gold early.
std::int64_t FestivalGameState::priceOfTen() const { return tenGold * paidDraws(tenDraws) / tenDraws; }

std::int64_t FestivalGameState::ownedGold() const {
    std::int64_t gold = ::purse().amount("gold"), bindGold = ::purse().amount("bindGold");
    switch (goldType) {
    case GoldType::gold: return gold;
    case GoldType::bindGold: return bindGold;
    default: return gold + bindGold;
    }
}

const char* FestivalGameState::moneyIcon() const {
    return goldType == GoldType::gold ? "qk.img.money01" : "qk.img.money02";
}

int EggsState::wholeEggCount() const { return int(std::ranges::count(rewardState, 0, &EggState::isOpened)); }

bool EggsState::isBestWhole() const {
    return std::ranges::any_of(rewardState, [](const EggState& egg) { return egg.isBest && !egg.isOpened; });
}

// Free hits aren't combined with gold: 3 whole eggs with 2 free hits cost 3 * oneGold. The
// server's payForEggs() charges by the same rule.
std::int64_t EggsState::getAllOpenNeedGold() const {
    return freeTime >= wholeEggCount() ? 0 : oneGold * wholeEggCount();
}

FestivalGameState& FestivalGamesInfo::of(FestivalGame game) {
    switch (game) {
    case FestivalGame::pyramid: return pyramid;
    case FestivalGame::wheel: return wheel;
    case FestivalGame::eggs: return eggs;
    default: return digging;
    }
}

// Assigns to the full types, since a reset through of() would miss the fields that only one game
// has.
void FestivalGamesInfo::close(FestivalGame game) {
    switch (game) {
    case FestivalGame::pyramid: pyramid = {}; break;
    case FestivalGame::wheel: wheel = {}; break;
    case FestivalGame::eggs: eggs = {}; break;
    case FestivalGame::digging: digging = {}; break;
    }
}

// A free hit counts only while whole eggs are left, as new eggs cost gold.
bool FestivalGamesInfo::hasAward(FestivalGame game) {
    const FestivalGameState& record = of(game);
    bool canDraw = game != FestivalGame::eggs || eggs.wholeEggCount() > 0;
    return (record.freeTime > 0 && canDraw) || record.canGetBox();
}
