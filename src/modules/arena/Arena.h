#pragma once
// The ranking arena: players challenge the characters of others for their places.

#include "core/managers/UIManager.h"
#include "protocol/ArenaProtocol.h"

namespace Event {
struct ArenaPanelUpdate {};  // the player's place, challenges and rivals
struct ArenaAwardUpdate {};  // only whether today's honour was taken
struct ArenaRankUpdate {};
struct ArenaLogUpdate {};
struct StartArenaCount {};  // a duel begins: 3, 2, 1
}

namespace Arena {

void requestInfo();  // requests the player's data again, if the arena is open to him
bool openArenaUI();  // or tells the player why the arena is closed to him, and returns false

struct Times {
    int left, total;
    int buyable;  // today
};
Times getLeftTimes();

}

namespace ArenaLogic {

int getMaxBuyTimes();             // per day
int getBuyTimesCost(int number);  // price of the first, second ... challenge bought that day; 0: no more can be bought

int dressOf(const ArenaFighter& fighter);  // robots wear the default dress of their sex

struct Rival {
    int ranking = 0;
    PlayerId id{};
    std::int64_t fight = 0;
    bool isFirst = false;  // the opponent for the player's first duel
};
// Requests a duel, or says why not. Asks first if the rival is stronger.
void challenge(const Rival& rival);

}

SCREEN(ArenaWindowUI);
SCREEN(ArenaRankingUI);
SCREEN(ArenaTopUI);
SCREEN(ArenaLogUI);
SCREEN(ArenaAwardUI);
SCREEN(ArenaBattleUI);
SCREEN(ArenaCount);
SCREEN(AreanEndEffectUI, int resultType);  // 0: won
SCREEN(ArenaWinUI, ArenaChallenge);
SCREEN(ArenaLoseUI, ArenaChallenge);
