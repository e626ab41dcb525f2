#pragma once
// The kinds of dungeons are in config/DupRow.h, the packets' codes in protocol/DupProtocol.h.

#include "config/DupRow.h"
#include "config/FuncOpenDefine.h"
#include "core/ui/SharedEffects.h"
#include "modules/master/ClosedEntry.h"
#include "protocol/AreaDefine.h"

#include <array>
#include <span>

namespace DupDefine {

using ::DupType;

// ---- dungeons that the code uses by id
constexpr int EXP_DUP_ID = 5000, Guild_DupID = 5100, MARRY_DUP_ID = 6100;
constexpr int DUP_ID_ADVANCE_RIDE = 8100;  // the advance dungeon of the main quest
constexpr int GuideAdvanceID = 104;        // its awards are shown for any advance dungeon during a guided run
constexpr int GuideSkill3Dup = 100, GuideXPDup = 10101;
// marks awards that are paid at the next login, because the player had lost the connection
constexpr std::int64_t paidOnReturn = 1;
constexpr int StressDupBeginDupId = 10001;  // the tower's first floor

constexpr int wavesPerBlock = 5;
constexpr int lastWaveOfBlock(int wave) { return (wave + wavesPerBlock - 1) / wavesPerBlock * wavesPerBlock; }

// ---- the functions that open the lobbies
constexpr SYSFUNCDEFINE ExpDupOpen{32}, AdvanceDupOpen{97}, MultiPlayerDupOpen{26}, StressDupOpen{33}, StoryDupOpen{34},
    VIPDupOpen{85}, MeltingOpen{42};

// ---- rows of system_param
constexpr int paramStaminaSeconds = 211, paramStaminaCost = 213, paramStaminaBought = 215;
constexpr int paramAdvancePurchases = 279, paramAdvanceAttempts = 280, paramExpResetPrice = 300, paramMarryKills = 304;

enum class AddStaminaType { buy = 1, other };  // why stamina is bought: the player wants more, or a run needs it
enum class UI_PUSH_TYPE { SWEEP = 1, NEW_DUP, CHALLENGE, MELTING };
constexpr int DupMultiTips = 1, DupTeamTip = 2;  // places where the tip bubble can appear

constexpr std::array ResetAdvanceCost{50, 100, 200};  // gold, by the resets made before
constexpr int GuildDupWaveAwardNum = 2;

// ---- seconds
constexpr int ExpDupCDTimes = 10, AdvanceDupCDTimes = 15;  // until a result closes
constexpr int DUP_PUSH_INTERVAL = 30, DUP_MELTING_NOTICE_TIME = 1800;
constexpr int DUP_SINGLE_STAMINA_TIME = 600;  // a point of stamina regenerates in this time

constexpr int GuildDupSweepEffectID = effects::goLight, FightBtnEffectId = effects::challengeLight;
constexpr int ItemNameType = 29;  // the experience dungeon doesn't double items with this effect

std::string getTfsPath(int itemTId, std::string usualPath);  // the picture of an award that the tower highlights
AreaDefine doubleAreaOf(DupType kind);                       // NONE: its awards are never double
bool isDoubleNow(DupType kind);
int advanceAwardOf(const DupRow& row, bool isPassed);  // the award's id; some servers have their own

// The lobby of a kind of dungeon, and what must be open for it.
struct DupLobby {
    DupType type;
    ClosedEntry entry;
    SYSFUNCDEFINE function;
    const char* pageName;
};
const DupLobby* lobbyOf(DupType kind);  // nullptr: the kind has no lobby of its own

// The tabs of the dungeon window, in their order.
struct DupComponent {
    DupType type;
    int name;  // a text's id
    const char *norImg, *choImg;
};
std::span<const DupComponent> componentList();

// A way to grow stronger, suggested after a defeat.
struct DupAdvice {
    int name;  // a text's id
    int way;   // of gainWays(), where the player can do it; 0: none
};
const DupAdvice* DupRecommend(int promptId);  // nullptr: there is no such advice

// Whether a page of the window has something to do, for the red dots of the main screen and of some tabs.
bool CheckNewDupList(DupType kind);
bool getDupVipRed();

// Shown on the pages of the tower and of the VIP dungeons until the pictures of a row's boss are installed.
struct DefaultModel {
    int modelId;
    float offsetx, offsety, scale;
};
constexpr DefaultModel stressDupDefaultModel{2157, 0, 0, 0.8f}, vipDupDefaultModel{2157, 0, 80, 0.8f};

}
