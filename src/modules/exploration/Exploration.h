#pragma once
// The exploration: a board on which each roll leads the player further up a mountain path, from chest to chest.

#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"
#include "protocol/ExplorationProtocol.h"

#include <optional>

namespace Event {
struct ExplorationRefresh {};  // the server has told how the board stands
struct ExplorationRoll {       // what a roll has brought
    const SC_EXPLORATION_ROLL& roll;
};
}

// As the server last told it. It outlasts a connection: the next one brings it anew.
struct ExplorationInfo {
    int rreeCount = 0, resetCount = 0;
    int curPos = 0;
    std::vector<ExplorationItem> awardList;
    bool isGuide = false;      // the first steps were shown, in this run of the client
    bool awaitsReset = false;  // the player has paid for a new board
    bool isSelect = false;     // he has ticked that material makes his rolls cheaper
};

namespace ExplorationDefine {
inline constexpr int MATERIAL_ITEMTID = 8300001;
inline constexpr int SYSTEM_PARAM_ID = 225, SYSTEM_PARAM_ID_2 = 239;  // a roll's price; what a material takes off it
inline constexpr int paramResetPrice = 227, paramShownAward = 240, maxMaterials = 2;
int lastCell();
Award finalAward();  // of the end, each time
Award resetAward();  // comes with a new board
}

namespace Exploration {

void openExplorationBattleUI();  // or tells why not
std::int64_t getMaterialCnt();
bool isShowRedDot();                      // a free roll can be made
void askReset(Call<void()> onPaid = {});  // asks first; tells when the wish has gone out, or lacks the gold

}

SCREEN(ExplorationBattleUI);
SCREEN(ExplorationAwardUI, std::optional<ExplorationGain> last);  // what the last chest held
