#pragma once
// What other features may ask of marriage. The ring and the bond are in yinyuan/.

#include "config/MarryDefine.h"
#include "core/managers/UIManager.h"
#include "protocol/MarryProtocol.h"

namespace Event {
struct BuyMarryRingSucc {};           // the server has told of the player's own ring
struct MarryRequestCallBackRefresh {  // the player's proposal was agreed to
    int result = 0;
};
struct MarryProposalSent {};    // it was passed on
struct MarryProposalFailed {};  // it has come to nothing
struct MateChange {};           // he has married, or is divorced
}

SCREEN(MarryEntryUI);
SCREEN(MarryMainUI, std::string page);  // "target" (also ""), "wedding", "result", "showUI"
SCREEN(MarryTargetListUI);
SCREEN(ProposeUI, SC_PROPOSE_TARGET proposal);

namespace Marry {

inline void openMarryMainUI(const std::string& page = {}) { uiManager().openUI(Screen::MarryMainUI, page); }

bool hasMate();
bool isOldEnoughOrSay();  // to marry

}
