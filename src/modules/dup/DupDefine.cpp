/*
 * Answers questions about a kind of dungeon or a single one from constant tables, configuration
 * rows and the current DupInfo. The functions keep no state of their own. The lobbies, tabs and
 * advices lie in static tables, so the pointers and spans returned stay valid for the whole run of
 * the program.
 */
#include "modules/dup/DupDefine.h"

#include "config/ItemDefine.h"
#include "modules/dup/DupInfo.h"
#include "modules/master/PlayerChecks.h"
#include "modules/operateActivity/OperateActivity.h"

namespace DupDefine {

std::string getTfsPath(int itemTId, std::string usualPath) {
    return itemTId == BINDGOLD_CARD_TID ? "ui/icon/dup/gold.png" : std::move(usualPath);
}

AreaDefine doubleAreaOf(DupType kind) {
    // A test decides this kind, not a single enumerator, so it comes before the switch.
    if (isAdvanceKind(kind)) return AreaDefine::DUP_STEP;
    switch (kind) {
    case DupType::STORY: return AreaDefine::DUP_STORY;
    case DupType::EXP: return AreaDefine::DUP_EXP;
    case DupType::STRESS: return AreaDefine::DUP_LUNJIAN;
    case DupType::MATCH: return AreaDefine::DUP_MULTI;
    case DupType::VIP: return AreaDefine::DUP_VIP;
    default: return AreaDefine::NONE;
    }
}

bool isDoubleNow(DupType kind) {
    AreaDefine area = doubleAreaOf(kind);
    return area != AreaDefine::NONE && OperateActivity::bHadDoubleInfo(area);
}

int advanceAwardOf(const DupRow& row, bool isPassed) {
    // Stays null on ordinary servers and for dungeons without a special row; both then use the
    // award in the dungeon's own row.
    const DupSpecialRow* special = PlayerChecks::isSpecialServer() ? conf::dup_special_config().find(row.id) : nullptr;
    if (special) return isPassed ? special->pass_award : special->first_award;
    return isPassed ? row.pass_award : row.first_award;
}

// MATCH and MELTING share the page DupMatchUI, so a page name alone doesn't tell the kind.
const DupLobby* lobbyOf(DupType kind) {
    static constexpr DupLobby lobbies[] = {
        {DupType::STORY, ENTRY_DUP_STORY, StoryDupOpen, "DupStoryUI"},
        {DupType::ADVANCE, ENTRY_DUP_ADV, AdvanceDupOpen, "DupAdvanceUI"},
        {DupType::STRESS, ENTRY_DUP_STRESS, StressDupOpen, "DupStressUI"},
        {DupType::MATCH, ENTRY_DUP_MATCH, MultiPlayerDupOpen, "DupMatchUI"},
        {DupType::EXP, ENTRY_DUP_EXP, ExpDupOpen, "DupExpUI"},
        {DupType::VIP, ENTRY_DUP_VIP, VIPDupOpen, "DupVipUI"},
        {DupType::MELTING, ENTRY_EQUIP_MELTING, MeltingOpen, "DupMatchUI"},
    };
    return findIn(lobbies, kind, &DupLobby::type);
}

std::span<const DupComponent> componentList() {
    static constexpr DupComponent tabs[] = {
        {DupType::ADVANCE, 100175, "FrameTab.dupres_nl", "FrameTab.dupres_dn"},
        {DupType::EXP, 100597, "FrameTab.dupexp_nl", "FrameTab.dupexp_dn"},
        {DupType::STORY, 100598, "FrameTab.dupstory_nl", "FrameTab.dupstory_dn"},
        {DupType::STRESS, 100599, "FrameTab.duptower_nl", "FrameTab.duptower_dn"},
    };
    return tabs;
}

// The number is a position in the table, not a text's id: 0 gives the row of 100159, 16 the last
// row, and -1 or 17 nullptr. A row inserted in the middle would shift the meaning of all later
// numbers.
const DupAdvice* DupRecommend(int promptId) {
    constexpr int skills = 67;  // a gain way without a named constant
    static constexpr DupAdvice advices[] = {
        {100159, MOUNT_HORSE},
        {100160, MOUNT_WING},
        {100161, MOUNT_FABAO},
        {100162, MOUNT_SHENBIN},
        {100163, MOUNT_PETWEAPON},
        {100164, MOUNT_PET},
        {100165, EQUIP_STRENGTH},
        {100166, EQUIP_STRENGTH},
        {100167, MOUNT_HORSE},
        {100168, MOUNT_WING},
        {100169, MOUNT_FABAO},
        {100170, MOUNT_SHENBIN},
        {100171, MOUNT_PETWEAPON},
        {100172, MOUNT_PET},
        {100173, EQUIP_INLAY},
        {100174, skills},
        {70905, 0},
    };
    return promptId >= 0 && promptId < std::ssize(advices) ? &advices[promptId] : nullptr;
}

bool CheckNewDupList(DupType kind) {
    const DupInfo& info = dupInfo();
    switch (kind) {
    // Attempts alone aren't enough: the dot also needs advanceRedDot, which Dup's onEnterGameEnd()
    // sets again at each login. getDupVipRed() works in the same way with vipRedDot.
    case DupType::ADVANCE: return info.advanceTimes != 0 && info.advanceRedDot;
    case DupType::EXP: return info.ExpDupAwardState || info.expDupInfo.ExpDupSweepState();
    case DupType::STORY: return info.storyTimes != 0;
    case DupType::STRESS: return info.stressDupIfo.sweepDupId > 0;
    default: return false;
    }
}

bool getDupVipRed() { return dupInfo().checkVipDupRed() && dupInfo().vipRedDot; }

}
