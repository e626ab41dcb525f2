#pragma once
// Three packs that real money buys, once a day each. What is in them changes day by day.

#include "core/managers/UIManager.h"
#include "protocol/CashGiftProtocol.h"

namespace Event {
struct CashGiftRefresh {};  // the server has told anew which are bought
struct CashGiftGetAward {
    int typeId;  // this one was just taken
};
}

class CashGiftInfo {
public:
    void setStateList(std::vector<CashGiftEntry> list);
    CashGiftState getStateByType(int typeId) const;  // one that the server doesn't name can be bought

private:
    std::vector<CashGiftEntry> stateList_;
};

namespace CashGift {

bool openCashGiftUI();  // false: it isn't open, and the player was told so
bool checkCashGiftOpen();
bool checkGiftCanBuy();
bool checkHasGiftCanGet();

}

SCREEN(CashGiftWindowUI);
