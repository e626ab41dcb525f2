#include "modules/dup/DupDefine.h"

#include "config/ItemDefine.h"
#include "core/utils/Lang.h"
#include "modules/char/Char.h"
#include "modules/dup/DupInfo.h"
#include "modules/equip/Equip.h"
#include "modules/mount/MountLogic.h"

namespace DupDefine {

std::string getTfsPath(int itemTId, std::string usualPath) {
    return itemTId == BINDGOLD_CARD_TID ? "ui/icon/dup/gold.png" : std::move(usualPath);
}

AreaDefine doubleAreaOf(DupType kind) {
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
    auto found = std::ranges::find(lobbies, kind, &DupLobby::type);
    return found == std::end(lobbies) ? nullptr : found;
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

const DupAdvice* DupRecommend(int promptId) {
    static constexpr auto mount = [] { uiManager().openUI(Screen::MountUI, "TYPE_ZQ"); };
    static constexpr auto wings = [] { uiManager().openUI(Screen::MountUI, "TYPE_XY"); };
    static constexpr auto artifact = [] { uiManager().openUI(Screen::MountUI, "TYPE_FQ"); };
    static constexpr auto weapon = [] { uiManager().openUI(Screen::MountUI, "TYPE_SB"); };
    static constexpr auto petWeapon = [] { uiManager().openUI(Screen::MountUI, "TYPE_LW"); };
    static constexpr auto pet = [] { uiManager().openUI(Screen::MountUI, "TYPE_LC"); };
    static constexpr auto strengthen = [] { EquipInterface::openEquipUI("EquipStrengthUI"); };
    static constexpr auto stones = [] { EquipInterface::openEquipUI("EquipStoneUI"); };
    static constexpr auto skills = [] { uiManager().openUI(Screen::CharUI, "skill"); };
    static const DupAdvice advices[] = {
        {100159, mount},    {100160, wings},      {100161, artifact},   {100162, weapon}, {100163, petWeapon},
        {100164, pet},      {100165, strengthen}, {100166, strengthen}, {100167, mount},  {100168, wings},
        {100169, artifact}, {100170, weapon},     {100171, petWeapon},  {100172, pet},    {100173, stones},
        {100174, skills},   {70905, nullptr},
    };
    return promptId >= 0 && promptId < std::ssize(advices) ? &advices[promptId] : nullptr;
}

bool CheckNewDupList(DupType kind) {
    const DupInfo& info = dupInfo();
    switch (kind) {
    case DupType::ADVANCE: return info.advanceTimes != 0 && info.advanceRedDot;
    case DupType::EXP: return info.ExpDupAwardState || info.ExpDupSweepState;
    case DupType::STORY: return info.storyTimes != 0;
    case DupType::STRESS: return info.stressDupIfo.sweepDupId > 0;
    default: return false;
    }
}

bool getDupVipRed() { return dupInfo().checkVipDupRed() && dupInfo().vipRedDot; }

}
