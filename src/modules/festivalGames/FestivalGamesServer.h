#pragma once
// The games start anew each week. The wheel and the digging pay when the client has shown the draw, or has had the time
// for it. If the player is offline by then, the prizes are mailed.

#include "config/FestivalGameRow.h"
#include "modules/festivalGames/FestivalGames.h"
#include "modules/festivalGames/FestivalGamesDefine.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "protocol/FestivalGamesProtocol.h"
#include "server/Awards.h"

namespace server {

namespace FestivalRules {
inline constexpr std::int64_t oneGold = 100, tenGold = 1000;  // prices of one draw and of ten
inline constexpr int freeAtFirst = 5, freePerDay = 1;
inline constexpr std::int64_t rechargeForFree = 100, spentForFree = 300;  // gold per free draw
inline constexpr std::int64_t poolAtFirst = 20000;
inline constexpr int poolRate = 20;  // percent of each payment for the wheel, added to its pool
}

struct Played {
    int draws = 0, free = FestivalRules::freeAtFirst;
    std::vector<int> boxes;   // claimed boxes, each by the number of draws that opens it
    std::vector<int> unpaid;  // prizes that were drawn but not shown yet: rows of festival_prize
    std::int64_t unpaidGold = 0;
    RECORD(draws, free, boxes, unpaid, unpaidGold)
};
struct LaidEgg {
    int prize = 0;  // a row of festival_prize
    bool isOpened = false;
    RECORD(prize, isOpened)
};
struct FestivalRecord {
    int week = 0, day = 0;
    Played pyramid, wheel, eggs, digging;
    int level = 1;                   // how high the player has climbed in the pyramid
    std::int64_t pay = 0, cost = 0;  // gold recharged and spent this week
    std::vector<LaidEgg> laid;
    std::map<FestivalGame, int> earned;  // free draws from recharges, spending or a new day: they outlast the week
    RECORD(week, day, pyramid, wheel, eggs, digging, level, pay, cost, laid, earned)

    void newDay() { earn(FestivalGame::digging, FestivalRules::freePerDay); }
    void earn(FestivalGame game, int draws) {
        of(game).free += draws;
        earned[game] += draws;
    }
    Played& of(FestivalGame game) {
        switch (game) {
        case FestivalGame::pyramid: return pyramid;
        case FestivalGame::wheel: return wheel;
        case FestivalGame::eggs: return eggs;
        default: return digging;
        }
    }
};
struct FestivalWorld {
    std::int64_t pool = FestivalRules::poolAtFirst;
    std::map<int, std::vector<Winner>> records;  // winners by game, the latest first
    RECORD(pool, records)
};

FestivalRecord& festivalOf(Player&);  // this week's record; the first call of a week settles the old one
int activityIdOf(FestivalGame);

// ---- drawing

// Uses free draws first. The rest costs medals (only for the wheel, if there are enough) or gold. False: can't pay.
bool payFor(Player&, FestivalGame, int count);
const FestivalPrizeRow& drawOne(Game&, const std::vector<const FestivalPrizeRow*>& rows);
// For the wheel and the digging: the prizes wait in `unpaid` until the client has shown them.
std::vector<DrawnPrize> draw(Player&, FestivalGame, int count);
void payOut(Player&, Played&);

std::vector<const FestivalPrizeRow*> prizesOf(FestivalGame);
// does the player still need the prize after getting `won`?
bool isOfUse(Player&, const FestivalPrizeRow&, const Awards& won = {});
GamePrize prizeOf(const FestivalPrizeRow&);
std::vector<GamePrize> prizeListOf(FestivalGame);

// ---- boxes

std::vector<GameBox> boxesOf(FestivalGame);
std::vector<GotBox> takenBoxes(const Played&);
bool openBox(Player&, FestivalGame, int boxTime);  // boxTime: the number of draws that opens it

// ---- the latest winners

void addWinner(Player&, FestivalGame, const std::vector<GamePrize>&);
template <class Answer> void tellWinners(Player& player, FestivalGame game) {
    player.send(Answer{player.game.world<FestivalWorld>().records[int(game)]});
}

// ---- sending a game's state

void tellPyramid(Player&);
void payOutWheelAndTellState(Player&);
void tellEggs(Player&);
void payOutDiggingAndTellState(Player&);
void tellDigs(Player&);  // sends only the progress, and doesn't pay out a draw that the client may still be showing

}
