#pragma once
// The interface of dungeons for other features. DupInfo.h has the data from the server, DupEvents.h the events,
// DupTeam.h the requests for teams.

#include "core/dialogs/ValidWhileSame.h"
#include "core/managers/UIManager.h"
#include "modules/dup/DupDefine.h"
#include "modules/dup/DupEvents.h"
#include "modules/dup/DupInfo.h"
#include "modules/dup/DupPush.h"
#include "qkgame/WorldScreens.h"

// The awards of a won run or a sweep.
struct DupResult {
    enum class Mode { fight, wipe };  // wipe: a sweep
    Mode mode = Mode::fight;
    DupType kind{};
    int dupId = 0;
    DupAwardGroups awards = {};
    int wave = 0;  // the last wave passed or swept, or the number of floors swept
};

namespace Dup {

// ---- where the player is
inline int getDupId() { return dupInfo().getDupId(); }
bool CheckInDupScene();
bool CheckInMultiDup();
inline bool isInTower() { return getDupType(getDupId()) == DupType::STRESS; }

// ---- lobbies
// Opens the lobby, or says why it can't, and returns false. level: the player's by default.
bool ShowDupByType(DupType kind, std::optional<int> level = {});
bool isLobbyOpen(DupType kind);  // the player has the level, and the server hasn't closed it
// STORY: it is open. ADVANCE: the player has never won it. EXP: `dupId` is a wave left in the block of five.
bool isDupCanEnter(DupType kind, int dupId);
void refreshData();  // requests the data of the current dungeon's kind
inline void ShowExpRedDoc() { eventBus().dispatch(Event::DupStateUpdate{}); }  // updates the red dot

// ---- in and out
void RequsetJoinDup(int dupId, bool isGuided = false);  // isGuided: by a guide or a quest
bool CheckEnableEnterDup();                             // may the player change the map now? If not, a message says why
// Call it when the main quest has changed. `lastWave`: the quest asks for it, and the run ends after it; 0: for none
void noteQuest(bool hasPassedItsDungeon, int lastWave);
void askToLeave(Call<void()> leave);  // leave: runs after "yes"
void dupExit();                       // asks to leave: the player stays until the server moves him

// ---- awards and results
Awards ShowAward(int wave = 0);  // returns the current dungeon's awards; wave: only for the guild's
std::int64_t getAwardExpByWave(int wave);
void showDupSuccessUI(DupResult result);    // the result of a fight is only shown while the player is still inside
void ShowGetAllAward(const Awards& units);  // shows all claimed gifts in one pop-up
DisplayObject* getDuptraceGoldNode();       // where the tower's coins fly; nullptr: the panel is closed
// The award that the tower highlights for a floor; nullptr: none.
const PressureShowRow* getPreShowAwardInfo(const TowerFloor& floor);

// ---- buying more: the player is asked first, or told which VIP level allows more
void getExtAdvanceTimesSB();  // buys an attempt at the advance dungeons
int advanceTimesToBuy();      // how many attempts at those can still be bought today
void getExtAdvanceTimes();    // buys a reset of the experience dungeon
void buyStamina(DupDefine::AddStaminaType why = DupDefine::AddStaminaType::other);

// ---- stamina, which team runs cost
inline const std::optional<DupStamina>& getMultiDupStaminaInfo() { return dupInfo().MulteDupStaminaInfo; }
int getStaminaCost();
bool checkStamina();          // enough for a run
bool hasStaminaOrOffer();     // if it isn't enough, offers some
bool checkStaminaOverflow();  // is it full?

}

SCREEN(DupAdvanceLevelUI, DupType kind);
SCREEN(DupTraceUI);
SCREEN(DupSuccessUI, DupResult);
SCREEN(DupFailUI, std::vector<int> promptIds);
SCREEN(DupWarningUI);  // a boss is coming
SCREEN(DupVictoryUI);  // the banner of a win without awards
SCREEN(DupEnterCDUI, int seconds);
SCREEN(DupAdvanceCardUI, SC_DUP_FLOP);
SCREEN(GuildDupTraceUI);

// A bubble with the first two awards, which points down at a node.
struct DupRewardTips {
    Awards awards;
    WeakRef<DisplayObject> anchor = {};  // none: the bubble stays in the middle of the window
    bool showMask = false;
    Vec2 offset = {};
};
SCREEN(DupRewardTipsUI, DupRewardTips);

// A banner with a caption from the text table and a countdown. `onClose` runs however the banner closes.
struct DupCD {
    int langId = 0, seconds = 0;
    bool showMask = false;
    Call<void()> onClose = {};
    bool hidesInWindows = false;         // for a countdown that isn't urgent: hidden while a window is open
    ValidWhileSame validWhileSame = {};  // when this changes, the countdown closes, as when a battle ends early
};
SCREEN(DupCDUI, DupCD);

inline void createCDUI(int langId, int seconds, ValidWhileSame validWhileSame = {}) {
    uiManager().openUI(Screen::DupCDUI,
                       {.langId = langId, .seconds = seconds, .validWhileSame = std::move(validWhileSame)});
}
inline void createCDUIInWorld(int langId, int seconds, ValidWhileSame validWhileSame) {
    uiManager().openUI(
        Screen::DupCDUI,
        {.langId = langId, .seconds = seconds, .hidesInWindows = true, .validWhileSame = std::move(validWhileSame)});
}
inline void removeCDUI() { uiManager().closeUI(Screen::DupCDUI); }
