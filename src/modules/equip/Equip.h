#pragma once
// What other features may ask of the forge, where the eight worn pieces are improved.
//     EquipInterface::openEquipUI(EquipPage::strength);
// Each page's red dot is also one of badges(), under the page's name.

#include "core/managers/UIManager.h"

namespace EquipPage {
inline constexpr const char* strength = "EquipStrengthUI";
inline constexpr const char* stone = "EquipStoneUI";
inline constexpr const char* refine = "EquipRefineUI";
inline constexpr const char* compose = "EquipComposeUI";
inline constexpr const char* melting = "EquipMeltingUI";
inline constexpr const char* step = "EquipStepUI";
}

namespace Event {
// A page of the forge has something to do, or no longer.
struct EquipUIRedEvent {
    std::string pageName;
    bool bRed;
};
// What all worn pieces are worth together.
struct UpdateEquipTotalFight {
    std::int64_t power;
};
}

SCREEN(EquipUI, std::string pageName);  // without the checks of openEquipUI

namespace EquipInterface {

// ---- the window
void openEquipUI(const std::string& pageName = {});  // or tells why not; without a name: on its first tab
void openStrengthUI(int position);                   // the page of strengthening, at the piece worn there
bool checkCanOpen(const std::string& pageName);      // its function is open, and its entry isn't closed

// ---- red dots
bool isPageRed(const std::string& pageName);  // never while its function isn't open
void notifyPageRed(const std::string& pageName);
void notifyEquipRedPointUpdate();  // of all six

// ---- what can be done now: with the piece at a position, and with any
struct StrengthConsume {
    double rate = 0;  // of success, in percent
    int consumeItemTId = 0;
    std::int64_t consumeCnt = 0;
    std::int64_t materialCnt = 0;  // in the bag
    bool sufficient = false;
};
StrengthConsume getRoleEquipStrengthConsume(int strength);  // for the level after that one
bool checkEquipCanStrengthByPos(int pos);
bool CanAnyEquipStrengthUp();  // pieces that are strong already don't count
bool CanAnyEquipStoneUp();     // for one piece: modules/item/Stones.h
bool checkEquipRefine(int pos);
bool checkAnyItemCanRefine();
bool checkEquipCanStepByPos(int pos);
bool checkAnyItemCanStepUp();
bool checkAnyOtherItemCompose();  // stones and fragments don't count
bool isPlainRune(int itemTId);    // green or blue: one tap smelts all of these
bool checkAnyItemCanMelt();       // plain runes pile up in the bag
bool checkIsMaxStep();            // of the furnace

// ---- values
std::int64_t getMeltingExp(int itemTId);  // 0: it can't be smelted
// Of the pieces whose details are known; the others are asked for. A whole sum is also told: UpdateEquipTotalFight.
std::int64_t getAllEquipPower();

}
