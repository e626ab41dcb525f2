#pragma once
// The forge improves the eight pieces that the player wears. Each page's red dot is also a badge with the page's name.

#include "core/managers/UIManager.h"

#include <optional>

namespace EquipPage {
inline constexpr const char* strength = "EquipStrengthUI";
inline constexpr const char* stone = "EquipStoneUI";
inline constexpr const char* refine = "EquipRefineUI";
inline constexpr const char* compose = "EquipComposeUI";
inline constexpr const char* melting = "EquipMeltingUI";
inline constexpr const char* step = "EquipStepUI";
}

namespace Event {
struct EquipUIRedEvent {
    std::string pageName;
    bool bRed;
};
struct UpdateEquipTotalFight {
    std::int64_t power;
};
}

// Without the checks of openEquipUI. `chosen`: the place of the piece to strengthen, or the item to compose
SCREEN(EquipUI, std::string pageName, std::optional<int> chosen);

namespace EquipInterface {

// ---- the window
// opens the window on a page (no name: the first one), or says why it can't
bool openEquipUI(const std::string& pageName = {}, std::optional<int> chosen = {});
bool checkCanOpen(const std::string& pageName);  // its function is open, and the server hasn't closed it

// ---- red dots
bool isPageRed(const std::string& pageName);  // false while its function isn't open
void notifyPageRed(const std::string& pageName);
void notifyEquipRedPointUpdate();  // for all six pages

// ---- what can be improved now: the piece in a place, or any
struct StrengthConsume {
    double rate = 0;  // of success, in percent
    int consumeItemTId = 0;
    std::int64_t consumeCnt = 0;
    std::int64_t materialCnt = 0;  // in the bag
    bool sufficient = false;
};
StrengthConsume getRoleEquipStrengthConsume(int strength);  // for the next level
bool checkEquipCanStrengthByPos(int pos);
bool CanAnyEquipStrengthUp();  // ignores pieces that are strong already
bool CanAnyEquipStoneUp();     // for a single piece, see modules/item/Stones.h
bool checkEquipRefine(int pos);
bool checkAnyItemCanRefine();
bool checkEquipCanStepByPos(int pos);
bool checkAnyItemCanStepUp();
bool checkAnyOtherItemCompose();  // ignores stones and fragments
bool isPlainRune(int itemTId);    // green or blue: a single tap smelts all of these
bool checkAnyItemCanMelt();       // the bag has many plain runes
bool checkIsMaxStep();            // is the furnace at its highest step?

// ---- values
std::int64_t getMeltingExp(int itemTId);  // 0: it can't be smelted
// The power of the worn pieces whose details are known. Requests missing details. A complete sum is also sent as
// UpdateEquipTotalFight.
std::int64_t getAllEquipPower();

}
