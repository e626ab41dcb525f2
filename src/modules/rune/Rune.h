#pragma once
// What other features may ask of runes, which seven of the growth lines wear, two each.
// The badge "rune" is on while the bag holds a better one for a slot.

#include "core/managers/UIManager.h"
#include "protocol/RuneProtocol.h"

namespace Event {
struct RefreshAllAworr {};  // the bag may hold a better rune for a slot, or no longer
struct RefreshRuneSlot {};  // the server has told all slots
// The server's answer to an inlay. `slot` is null when it has refused.
struct RunePutResult {
    const RuneSlot* slot;
};
// The new rune has landed in its slot.
struct RunePutAniCallBack {
    int ipos;
};
struct RuneOverViewAni {};  // the overview has closed
}

enum class RUNE_EQUIP_STATE { NONE, NORMAL, CAN_WEAR, CAN_SWAP };

namespace RuneInterface {

void openRuneUI(int pos = 0);  // 0: where a better rune waits
const RuneSlot* getSlotByPos(int pos);
BagUnit getRuneUnitByPos(int pos);  // what a slot holds; template 0 for nothing
bool isHoleFunctionOpen(int pos);

// What it is worth to its growth line as that is now.
std::int64_t getRuneSorce(const BagUnit& unit);
RUNE_EQUIP_STATE getRuneEquipStateByUnit(const BagUnit& unit);
bool isWorthWearing(const BagUnit& unit);  // its slot is empty, or holds a worse one

void refreshRedState();  // looks through the bag again, by the next frame
bool checkRedPoint();

}

SCREEN(RuneWindowUI, int pos);
SCREEN(RuneResultUI, RuneSlot slot, Vec2 home);  // home: the middle of its cell in the window
SCREEN(RuneOverView);
