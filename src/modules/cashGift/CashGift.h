#pragma once
// Three packs for real money, once a day each. Their contents change daily.

#include "core/managers/UIManager.h"
#include "protocol/CashGiftProtocol.h"

namespace Event {
struct CashGiftRefresh {};  // the server has sent which are bought
struct CashGiftGetAward {
    int typeId;  // this one was just taken
};
}

class CashGiftInfo {
public:
    void setStateList(std::vector<CashGiftEntry> list);
    CashGiftState getStateByType(int typeId) const;  // canBuy if the server doesn't name it

private:
    std::vector<CashGiftEntry> stateList_;
};

namespace CashGift {

bool openCashGiftUI();  // false: it isn't open, and the player is told
bool checkCashGiftOpen();
bool checkGiftCanBuy();
bool checkHasGiftCanGet();

}

SCREEN(CashGiftWindowUI);
