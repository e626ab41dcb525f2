#pragma once
// The exploration: a board where each roll moves the player up a mountain path, from chest to chest.

#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"
#include "protocol/ExplorationProtocol.h"

#include <optional>

namespace Event {
struct ExplorationRefresh {};  // the server has sent the board's state
struct ExplorationRoll {       // the result of a roll
    const SC_EXPLORATION_ROLL& roll;
};
}

// The board's state from the server. It is kept when the connection is lost, and updated by the next login.
struct ExplorationInfo {
    int rreeCount = 0, resetCount = 0;
    int curPos = 0;
    std::vector<ExplorationItem> awardList;
    bool isGuide = false;      // the first steps were explained since the program started
    bool awaitsReset = false;  // the player has paid for a new board
    bool isSelect = false;     // he has ticked to use material for cheaper rolls
};

namespace ExplorationDefine {
inline constexpr int MATERIAL_ITEMTID = 8300001;
inline constexpr int SYSTEM_PARAM_ID = 225, SYSTEM_PARAM_ID_2 = 239;  // a roll's price; the discount per material
inline constexpr int paramResetPrice = 227, paramShownAward = 240, maxMaterials = 2;
int lastCell();
Award finalAward();  // given each time the end is reached
Award resetAward();  // given with each new board
}

namespace Exploration {

void openExplorationBattleUI();  // or says why it can't
std::int64_t getMaterialCnt();
bool isShowRedDot();  // a free roll is left
// Asks the player first. onPaid runs after his "yes", even if he lacks the gold.
void askReset(Call<void()> onPaid = {});

}

SCREEN(ExplorationBattleUI);
SCREEN(ExplorationAwardUI, std::optional<ExplorationGain> last);  // last: the content of the last chest
