#pragma once
// Seven of the growth lines have two rune slots each. The badge "rune" is on while the bag has a better rune for a
// slot.

#include "core/managers/UIManager.h"
#include "protocol/RuneProtocol.h"

namespace Event {
struct RefreshAllAworr {};  // the result of checkRedPoint may have changed
struct RefreshRuneSlot {};  // the server has sent all slots
// `slot` is null if the server refused the rune.
struct RunePutResult {
    const RuneSlot* slot;
};
// The animation of a new rune has reached its slot.
struct RunePutAniCallBack {
    int ipos;
};
struct RuneOverViewAni {};  // the overview has closed
}

enum class RUNE_EQUIP_STATE { NONE, NORMAL, CAN_WEAR, CAN_SWAP };

namespace RuneInterface {

void openRuneUI(int pos = 0);  // 0: a slot for which the bag has a better rune
const RuneSlot* getSlotByPos(int pos);
BagUnit getRuneUnitByPos(int pos);  // the rune in a slot; itemTId 0: empty
bool isHoleFunctionOpen(int pos);

std::int64_t getRuneSorce(const BagUnit& unit);  // roughly the power that it adds now
RUNE_EQUIP_STATE getRuneEquipStateByUnit(const BagUnit& unit);
bool isWorthWearing(const BagUnit& unit);  // its slot is empty, or has a worse one
bool isBestInBag(const BagUnit& rune);     // among the runes for the same slot

void refreshRedState();  // checks the bag again in one of the next frames
bool checkRedPoint();

}

SCREEN(RuneWindowUI, int pos);
SCREEN(RuneResultUI, RuneSlot slot, Vec2 home);  // home: the middle of the slot's cell, in the window
SCREEN(RuneOverView);
