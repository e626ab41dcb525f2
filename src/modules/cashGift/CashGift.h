#pragma once
// Three packs for real money, once a day each. Their contents change daily.

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "protocol/CashGiftProtocol.h"

namespace Event {
struct CashGiftRefresh {};  // the server has sent which packs are bought
struct CashGiftGetAward {
    int typeId;
};
}

class CashGiftInfo : public NewAtLogin {
public:
    void setStateList(std::vector<CashGiftEntry> list);
    CashGiftState getStateByType(int typeId) const;  // canBuy if the server hasn't sent the pack

private:
    std::vector<CashGiftEntry> stateList_;
};

namespace CashGift {

bool openCashGiftUI();  // false: the packs aren't on sale, and the player was told so
bool checkCashGiftOpen();
bool checkGiftCanBuy();
bool checkHasGiftCanGet();

}

SCREEN(CashGiftWindowUI);
