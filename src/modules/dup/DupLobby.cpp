/*
 * Decides whether a dungeon's window may open, opens it, and keeps the dungeon data fresh. The
 * listeners registered in addLobby turn game events, such as entering the game, a newly opened
 * function, or a higher level, into requests. The answers don't come back through these functions:
 * checks such as isDupCanEnter and checkStamina read what dupInfo() and the stamina record hold at
 * the moment of the call. Until data have arrived, the stamina checks answer false.
 */
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/managers/BringToFront.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/DupPages.h"
#include "modules/dup/ui/DupUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"
#include "modules/master/EscortState.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/vip/Vip.h"

DupPages& dupPages() { return kept<DupPages>(); }

namespace Dup {

using DupDefine::DupLobby;

static constexpr int textLeaveFirst = 10598, textEscorting = 12969;

static bool hasLevelFor(const DupLobby& lobby) {
    return master().attributes().level >= FuncOpen::getSysFuncOpenLv(lobby.function);
}

// A kind without a lobby entry counts as closed here, although ShowDupByType can still open the
// window for it.
bool isLobbyOpen(DupType kind) {
    const DupLobby* lobby = DupDefine::lobbyOf(kind);
    return lobby && hasLevelFor(*lobby) && !master().isClosedEntry(lobby->entry);
}

// Stops at the first obstacle, so the player reads one message even if several apply. Without a
// lobby, the checks of the entry and of the level are skipped; those for being in a dungeon or on
// an escort still hold.
static bool mayOpenOrSay(const DupLobby* lobby) {
    if (CheckInDupScene()) refuse(textLeaveFirst);
    else if (lobby && master().isClosedEntry(lobby->entry)) refuse(LANG_FUNC_NOT_OPEN);
    else if (EscortState::inConvoying() || EscortState::inGuarding()) refuse(lang(textEscorting), Color::RED);
    else if (lobby && !hasLevelFor(*lobby)) refuse(texts::opensAtLevel, FuncOpen::getSysFuncOpenLv(lobby->function));
    else return true;
    return false;
}

static void openWindow(const std::string& pageName) {
    // An open window is brought forward and switched to the page; a second one isn't opened.
    if (bringToFront(Screen::DupUI)) uiManager().opened<DupUI>()->showDupByType(pageName);
    else uiManager().openUI(Screen::DupUI, pageName);
}

bool ShowDupByType(DupType kind, std::optional<int> level) {
    // Comes before the checks: a level window that is already open is just shown again, and no
    // refusal can appear.
    if (kind == DupType::ADVANCE && bringToFront(Screen::DupAdvanceLevelUI)) return true;
    const DupLobby* lobby = DupDefine::lobbyOf(kind);
    if (!mayOpenOrSay(lobby)) return false;
    if (kind == DupType::MELTING) gainWays().go(EQUIP_MELT);
    else if (kind == DupType::MATCH) uiManager().openUI(Screen::DupMultiPlayerUI, level.value_or(0));
    else openWindow(lobby ? lobby->pageName : "");
    return true;
}

// Says whether this dungeon is the one to fight now. Advance dungeons count only while they have
// no stars, and the tower accepts only its current floor.
bool isDupCanEnter(DupType kind, int dupId) {
    const DupInfo& info = dupInfo();
    auto isOpenStory = [&](const StoryDup& dup) { return dup.dupId == dupId && dup.state == DupState::open; };
    auto hasUnpassed = [&](const std::vector<AdvanceDup>& group) {
        return std::ranges::any_of(group, [&](auto& dup) { return dup.dupId == dupId && dup.starLevel == 0; });
    };
    int wave = info.expDupInfo.wave;
    switch (kind) {
    case DupType::STORY: return info.storyDupInfo && std::ranges::any_of(info.storyDupInfo->dupList, isOpenStory);
    case DupType::ADVANCE: return std::ranges::any_of(info.advanceDupInfoList, hasUnpassed);
    case DupType::STRESS: return dupId == info.stressDupIfo.getFightDupId();
    case DupType::EXP:
        // For this kind dupId is a wave, not a dungeon id. If the next wave is 7, the values 7 to
        // 10 are accepted: not behind the player, and in the same block of five.
        return wave > 0 && wave <= dupId && DupDefine::lastWaveOfBlock(wave) == DupDefine::lastWaveOfBlock(dupId);
    default: return false;
    }
}

// ---- requests to the server

static void requestData(DupType kind) {
    // One message covers all advance kinds, so any of them can be passed. A kind without a branch,
    // such as MATCH, sends nothing.
    if (isAdvanceKind(kind)) {
        network().sendMsg(CS_DUP_ADVANCE_INFO{});
    } else if (kind == DupType::VIP) {
        network().sendMsg(CS_DUP_VIP_INFO{});
    } else if (kind == DupType::STORY) {
        network().sendMsg(CS_DUP_STORY_INFO{});
    } else if (kind == DupType::STRESS) {
        network().sendMsg(CS_DUP_STRESS_CHAPTER{});
    } else if (kind == DupType::EXP) {
        network().sendMsg(CS_DUP_EXP_INFO{});
        // The gifts come in a message of their own, so both are needed for a full picture.
        network().sendMsg(CS_DUP_EXP_AWARD_INFO{DupDefine::EXP_DUP_ID});
    }
}

void refreshData() { requestData(getDupType(getDupId())); }

static void onEnterGameInitAdvance(const Event::AllDupInfoRefresh&) {  // requests the data of all kinds
    using enum DupType;
    for (DupType kind : {ADVANCE, STORY, EXP, STRESS, VIP}) requestData(kind);
    network().sendMsg(CS_GUILD_EXP_INFO{});
    network().sendMsg(CS_GUILD_EXP_AWARD_INFO{DupDefine::Guild_DupID});
    RequsetMutilPlayerDupInfo();
}

// Goes through the event instead of calling the function above, so that other listeners of
// AllDupInfoRefresh are told too.
static void onEnterGameStart(const Event::EnterGameStart&) { eventBus().dispatch(Event::AllDupInfoRefresh{}); }

static void onDupOpen(const Event::OpenCertainFunc& opened) {
    switch (opened.functionId) {
    case DUP_MULTI: return RequsetMutilPlayerDupInfo();
    case DUP_STEP: return requestData(DupType::ADVANCE);
    case DUP_EXP: return requestData(DupType::EXP);
    case DUP_LUNJIAN: return requestData(DupType::STRESS);
    case DUP_STORY: return requestData(DupType::STORY);
    case DUP_VIP: return requestData(DupType::VIP);
    default: return;
    }
}

static void updateDupInfoByVIPChange(const Event::PlayerVipExpUpdate&) {
    requestData(DupType::ADVANCE);
    requestData(DupType::VIP);
}

// Adds up the stamina of each level that isReached accepts, and shows one effect for the sum.
// Going from level 30 to 32 counts the rows 31 and 32. Nothing is shown if the sum is 0 or the
// stamina data haven't arrived.
static void showStaminaOfLevels(auto isReached) {
    const std::optional<DupStamina>& stamina = getMultiDupStaminaInfo();
    int gain = 0;
    for (const LevelRow& row : conf::level_cfg().rows()) gain += isReached(row.id) ? row.physical : 0;
    if (gain <= 0 || !stamina) return;
    // Without a position of the player in the window, the effect starts at the origin.
    Vec2 from = sceneProxy().getPlayerPositionInWindow().value_or(Vec2{});
    showStaminaEffect(from, stamina->oldStamina, stamina->maxStamina, gain);
}

static void flyStamina(const Event::StaminaAwarded& award) {
    if (const std::optional<DupStamina>& stamina = getMultiDupStaminaInfo())
        showStaminaEffect(award.from, stamina->oldStamina, stamina->maxStamina, award.count);
}

// A main quest may raise the player by two levels at once.
static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    if (!update.changed(&PlayerData::level)) return;
    // The old level is copied from the event, the new one is read from the master data at each
    // call. The range leaves out the old level and includes the new one, so a jump over several
    // levels misses none.
    auto isReached = [before = update.before.level](std::int64_t level) {
        return level > before && level <= master().attributes().level;
    };
    showStaminaOfLevels(isReached);
    for (const DupRow& row : conf::duplicate().rows()) {
        // A dungeon whose entry level has just been reached makes its kind's data out of date.
        // Those that need a higher VIP level are left out, as they stay shut.
        bool opens = isAdvanceKind(row.type) && isReached(row.enter_lev) && row.vip_lv <= master().attributes().vip;
        if (opens) requestData(row.type);
    }
}

// ---- stamina

int getStaminaCost() { return conf::systemParam(DupDefine::paramStaminaCost); }

bool checkStamina() {
    const std::optional<DupStamina>& stamina = getMultiDupStaminaInfo();
    return stamina && stamina->currStamina >= getStaminaCost();
}

bool checkStaminaOverflow() {
    const std::optional<DupStamina>& stamina = getMultiDupStaminaInfo();
    // Also true at exactly the maximum, not only above it; buyStamina refuses in both cases.
    return stamina && stamina->currStamina >= stamina->maxStamina;
}

void addLobby(Client& client) {
    client.hear(onEnterGameInitAdvance);
    client.hear(onEnterGameStart);
    client.hear(onDupOpen);
    client.hear(updateDupInfoByVIPChange);
    client.hear(onPlayerDataUpdate);
    client.hear(flyStamina);
}

}
