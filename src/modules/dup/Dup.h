#pragma once
// What every feature may ask of dungeons: open a lobby, go in and out, show results. What the server has told of them
// is in DupInfo.h, what they tell others in DupEvents.h, the requests of teams in DupTeam.h.

#include "core/dialogs/ValidWhile.h"
#include "core/managers/UIManager.h"
#include "modules/dup/DupDefine.h"
#include "modules/dup/DupEvents.h"
#include "modules/dup/DupInfo.h"
#include "modules/dup/DupPush.h"
#include "qkgame/WorldScreens.h"

// What a won run or a sweep has brought.
struct DupResult {
    enum class Mode { fight, wipe };
    Mode mode = Mode::fight;
    DupType kind{};
    int dupId = 0;
    DupAwardGroups awards = {};
    int wave = 0;  // that was reached; or how many waves or floors were swept
};

namespace Dup {

// Wishes for the coming change of map. They outlive a connection.
struct Flags {
    bool noJump = false;     // leaving a team's or the guild's dungeon opens no lobby
    bool DupFailed = false;  // the player has lost, and follows the advice FaildDupType
    int FaildDupType = 0;
    // ---- the quests'
    bool hasServedTheStory = false;  // it asked for a dungeon, and he has passed that
};
Flags& flags();

// ---- where the player is
inline int getDupId() { return dupInfo().getDupId(); }
bool CheckInDupScene();
bool CheckInMultiDup();
inline bool isInTower() { return getDupType(getDupId()) == DupType::STRESS; }

// ---- lobbies
void ShowDupByType(DupType kind, std::optional<int> level = {});  // or says why not. level: the player's
bool isLobbyOpen(DupType kind);                                   // he has its level, and the server hasn't closed it
bool isDupCanEnter(DupType kind, int dupId);                      // today; of the experience dungeon: that wave
void refreshData();                                               // asks for the data of the current dungeon's kind
inline void ShowExpRedDoc() { eventBus().dispatch(Event::DupStateUpdate{}); }

// ---- in and out
void RequsetJoinDup(int dupId, bool isGuided = false);  // isGuided: by a guide or his quest
bool CheckEnableEnterDup();                             // he may be taken to another map now; else he is told so
void dupEnter(int dupId);                               // the server has let him in: he is on his way
void dupExit();                                         // he stays until the server moves him

// ---- awards and results
Awards ShowAward(int wave = 0);  // of the current dungeon, as its panel shows them; the wave matters in the guild's
std::int64_t getAwardExpByWave(int wave);
void showDupSuccessUI(DupResult result);    // that of a fight only while he is still inside
void ShowGetAllAward(const Awards& units);  // what was collected, in one pop-up
DisplayObject* getDuptraceGoldNode();       // where the tower's coins fly; nullptr: the panel is closed
// The award that the tower shows off for a floor; nullptr: none.
const PressureShowRow* getPreShowAwardInfo(const TowerFloor& floor);

// ---- buying more: each asks first, or tells which VIP level allows more
void getExtAdvanceTimesSB();  // buys an attempt at the advance dungeons
int advanceTimesToBuy();      // how many attempts at those can still be bought today
void getExtAdvanceTimes();    // despite its name, buys a reset of the experience dungeon
void buyStamina(DupDefine::AddStaminaType why = DupDefine::AddStaminaType::other);

// ---- stamina, which a team's runs cost
inline const std::optional<DupStamina>& getMultiDupStaminaInfo() { return dupInfo().MulteDupStaminaInfo; }
int getStaminaCost();
bool checkStamina();          // it is enough for a run
bool hasStaminaOrOffer();     // the same; if not, the player is asked whether he buys some
bool checkStaminaOverflow();  // it is full

}

SCREEN(DupAdvanceLevelUI, DupType kind);
SCREEN(DupTraceUI);
SCREEN(DupSuccessUI, DupResult);
SCREEN(DupFailUI, std::vector<int> promptIds);
SCREEN(DupWarningUI);  // a boss is coming
SCREEN(DupVictoryUI);  // the banner of a win without awards
SCREEN(DupEnterCDUI, int seconds, bool showMask);
SCREEN(DupAdvanceCardUI, SC_DUP_FLOP);
SCREEN(GuildDupTraceUI);

// A bubble with the first two awards, which points down at a node.
struct DupRewardTips {
    Awards awards;
    WeakRef<DisplayObject> anchor = {};  // none: it stays in the middle
    bool showMask = false;
    Vec2 offset = {};
};
SCREEN(DupRewardTipsUI, DupRewardTips);

// A banner that counts seconds down behind a caption from the text table. `onClose` runs however it closes.
struct DupCD {
    int langId = 0, seconds = 0;
    bool showMask = false;
    Call<void()> onClose = {};
    bool hidesInWindows = false;  // what it tells can wait until he looks at the world again
    ValidWhile validWhile = {};   // what makes it true: it goes when a hunt or battle ends early
};
SCREEN(DupCDUI, DupCD);

inline void createCDUI(int langId, int seconds, ValidWhile validWhile = {}) {
    uiManager().openUI(Screen::DupCDUI, {.langId = langId, .seconds = seconds, .validWhile = std::move(validWhile)});
}
inline void createCDUIInWorld(int langId, int seconds, ValidWhile validWhile) {
    uiManager().openUI(
        Screen::DupCDUI,
        {.langId = langId, .seconds = seconds, .hidesInWindows = true, .validWhile = std::move(validWhile)});
}
inline void removeCDUI() { uiManager().closeUI(Screen::DupCDUI); }
