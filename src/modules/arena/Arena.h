#pragma once
// The ranking arena: each player challenges the figures of others for their place on a ladder.
// What he knows of it is in moduleInfo<ArenaInfo>().

#include "core/managers/UIManager.h"
#include "protocol/ArenaProtocol.h"

namespace Event {
// The server has told of it, and the record has taken it in.
struct ArenaPanelUpdate {};  // only the former
struct ArenaAwardUpdate {};  // only the latter
struct ArenaRankUpdate {};
struct ArenaLogUpdate {};
struct StartArenaCount {};  // a duel begins: 3, 2, 1
}

namespace Arena {

void requestInfo();  // asks anew how the player stands, once the arena is open to him
void openArenaUI();  // or says why not

struct Times {
    int left, total;
    int mayBuy;  // more today
};
Times getLeftTimes();

}

namespace ArenaLogic {

int getMaxBuyTimes();             // a day
int getBuyTimesCost(int number);  // of the day's first, second ... bought challenge; 0: there is none

int dressOf(const ArenaFighter& fighter);  // a robot wears the plain one of its sex

// Asks for a duel, or says why there can't be one; against a stronger rival the player is asked first.
struct Rival {
    int ranking = 0;
    PlayerId id{};
    std::int64_t fight = 0;
    bool isFirst = false;  // the one who waits for his very first challenge
};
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
