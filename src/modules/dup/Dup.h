#pragma once
// What every feature may ask of dungeons.

#include "core/managers/UIManager.h"
#include "core/utils/Clock.h"

constexpr int DUP_SINGLE_STAMINA_TIME = 600;  // seconds in which a point comes back

enum class DupType : int { STRESS = 1, EXP = 2, STORY = 4, ADVANCE = 5, MATCH = 100 };

// What team dungeons are paid with.
struct MultiDupStamina {
    int currStamina = 0, maxStamina = 0;
    ServerTime refreshStaminaTime;  // of the next point
    int oldStamina = 0;             // before its last change
};

namespace Event {
// The player has entered a dungeon, and left it.
struct DupApply {
    int dupId;
};
struct DupExit {};
// For the team dungeon's icon: a team is being looked for; the stamina is full.
struct DupShowMatch {
    bool isvisible;
};
struct RefreshDupStamina {
    bool isvisible;
};
struct DupPushFightRefresh {};  // the main screen shows another power
}

namespace Dup {

// Least answer: there are no dungeons yet.
inline std::optional<MultiDupStamina> getMultiDupStaminaInfo() { return {}; }  // nothing until the server has told
inline std::optional<int> getDupIdByMapId(int /*mapId*/) { return {}; }
inline std::optional<DupType> getDupType(int /*dupId*/) { return {}; }
inline bool checkStaminaOverflow() { return false; }
inline bool isInTower() { return false; }
inline void dupPushByLevelUp() {}      // the main screen calls it whenever it shows the level
inline void showEquipMeltingTips() {}  // and this each second: at each 1800th call a dungeon is recommended

}

// A banner that counts seconds down behind a caption from the text table. `onClose` runs however it closes.
struct DupCD {
    int langId = 0, seconds = 0;
    bool showMask = false;
    Call<void()> onClose = {};
};
SCREEN(DupCDUI, DupCD);

inline void createCDUI(int langId, int seconds, bool showMask = false) {
    uiManager().openUI(Screen::DupCDUI, {langId, seconds, showMask});
}
inline void removeCDUI() { uiManager().closeUI(Screen::DupCDUI); }
