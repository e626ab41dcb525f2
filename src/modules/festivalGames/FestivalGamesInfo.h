#pragma once

#include "modules/festivalGames/FestivalGames.h"

#include <optional>
#include <set>

struct FestivalGameState {
    GoldType goldType{};
    std::int64_t oneGold = 0, tenGold = 0;
    int freeTime = 0;                   // free draws left
    int lotteryTime = 0;                // draws made so far
    std::vector<GamePrize> rewardList;  // empty: the game isn't on
    std::vector<GameBox> boxList;       // sorted: the most draws first
    std::vector<GotBox> gotBoxList;

    // Prizes that the player hasn't seen yet: the page may have been left during the draw.
    std::optional<FestivalReward> unshown;
    int requestedBox = 0;  // the box's boxTime, until the server lists it as taken

    bool isRunning() const { return !rewardList.empty(); }
    const GamePrize* prize(int awardId) const;  // nullptr: no prize has this number
    const GameBox* box(int boxTime) const;
    bool isReached(const GameBox& box) const { return box.boxTime <= lotteryTime; }
    bool isTaken(const GameBox& box) const;
    bool canGetBox() const;

    std::int64_t ownedGold() const;  // of the kind that the game takes
    bool canPay(std::int64_t price) const { return price <= ownedGold(); }
    int paidDraws(int count) const { return count - std::min(freeTime, count); }  // free draws are used first
    std::int64_t priceOfTen() const;
    const char* moneyIcon() const;
};

struct PyramidState : FestivalGameState {
    int level = 1;
    std::int64_t chargeForFree = 0, consumeForFree = 0, pay = 0, cost = 0;  // pay, cost: recharged, spent
};
struct WheelState : FestivalGameState {
    std::int64_t poolInitGold = 0, poolGold = 0;
    int initFreeTime = 0;
};
struct EggsState : FestivalGameState {
    std::int64_t resetGold = 0;
    int initFreeTime = 0;
    std::vector<EggState> rewardState;  // by the eggs' order on the page
    int wholeEggCount() const;
    bool isBestWhole() const;
    std::int64_t getAllOpenNeedGold() const;  // 0 if the free hits are enough for all
};
struct DiggingState : FestivalGameState {
    std::int64_t consumeForFree = 0;
    int dayFreeTime = 0;
};

class FestivalGamesInfo {
public:
    PyramidState pyramid;
    WheelState wheel;
    EggsState eggs;
    DiggingState digging;
    FestivalGameState& of(FestivalGame game);
    void close(FestivalGame game);  // clears its data

    bool hasAward(FestivalGame game);  // a free draw, or a box to take

    std::set<FestivalGame> withoutAnimation;  // the player has ticked "skip"
    WeakRef<class GamePage> shownPage;
};
FestivalGamesInfo& festivalGames();
