#pragma once
// Marriage. Its ring and bond are in yinyuan/.

#include "config/MarryDefine.h"
#include "core/managers/UIManager.h"
#include "protocol/MarryProtocol.h"

namespace Event {
struct BuyMarryRingSucc {};           // the data of the player's ring has arrived
struct MarryRequestCallBackRefresh {  // the player's proposal was accepted
    int result = 0;
};
struct MarryProposalSent {};
struct MarryProposalFailed {};
struct MateChange {};  // the player has married or divorced; also at a login of a married player
}

SCREEN(MarryEntryUI);
SCREEN(MarryMainUI, std::string page);  // "target" (also ""), "wedding", "result", "showUI"
SCREEN(MarryTargetListUI);
SCREEN(ProposeUI, SC_PROPOSE_TARGET proposal);

namespace Marry {

inline void openMarryMainUI(const std::string& page = {}) { uiManager().openUI(Screen::MarryMainUI, page); }

bool hasMate();
bool hasMarriageLevelOrSay();

}
