#pragma once
// The exploration: a board where each roll moves the player up a mountain path. He opens the chests on his way.

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"
#include "protocol/ExplorationProtocol.h"

#include <optional>

namespace Event {
struct ExplorationRefresh {};
struct ExplorationRoll {
    const SC_EXPLORATION_ROLL& roll;
};
}

// The board's state from the server. It stays when the connection is lost.
struct ExplorationInfo {
    int rreeCount = 0, resetCount = 0;  // free rolls, and resets left today
    int curPos = 0;
    std::vector<ExplorationItem> awardList;
    bool isGuide = false;   // the first steps were explained since the program started
    bool isSelect = false;  // material is used for cheaper rolls
};
inline ExplorationInfo& explorationInfo() { return kept<ExplorationInfo>(); }

namespace ExplorationDefine {
inline constexpr int MATERIAL_ITEMTID = 8300001;
inline constexpr int SYSTEM_PARAM_ID = 225, SYSTEM_PARAM_ID_2 = 239;  // a roll's price; the discount per material
inline constexpr int paramResetPrice = 227, paramShownAward = 240, maxMaterials = 2;
int lastCell();
Award finalAward();  // each time the end is reached
Award resetAward();  // with each paid board
}

namespace Exploration {

bool openExplorationBattleUI();  // or says why it can't, and returns false
std::int64_t getMaterialCnt();
bool isShowRedDot();  // a free roll can be used
// Offers a new board for gold. onYes runs even if the player lacks the gold.
void askReset(Call<void()> onYes = {});

}

SCREEN(ExplorationBattleUI);
SCREEN(ExplorationAwardUI, std::optional<ExplorationGain> last);  // last: the content of the last chest
