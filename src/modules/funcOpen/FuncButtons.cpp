/*
 * Holds the tables of the main screen's buttons and answers questions about them: which row a
 * button belongs to, which entry of the server can hide it, and which buttons fold into a group.
 * The tables are constant, whereas the answers about open buttons are worked out from FuncOpenInfo
 * at each call. One group, ACTIVITY, is itself taken from FuncOpenInfo, which in turn uses the
 * order and the groups given here to arrange the row.
 */
#include "modules/funcOpen/FuncButtons.h"

#include "config/FunctionOpenRow.h"
#include "core/managers/UIManager.h"
#include "core/utils/Lang.h"
#include "modules/funcOpen/FuncOpenInfo.h"

#include <algorithm>

using Btn = FUNCBTNDEFINE;

// btnInfo() searches by finalPosIndex, so a lookup doesn't depend on the order. Icons and captions
// may repeat: OPENSERVER and INVESTPLAN share an icon.
static constexpr BtnInfo allButtons[] = {
    {Btn::ROLE, "char", "BattleUI.btn_char", 86402},
    {Btn::PET, "pet", "BattleUI.btn_pet", 86403},
    {Btn::FORGE, "forge", "BattleUI.btn_forge", 86404},
    {Btn::CHAR_LUOMO, "romo", "BattleUI.btn_romo", 86409},
    {Btn::PHOTO, "photo", "BattleUI.btn_photo", 86408},
    {Btn::GUILD, "guild", "BattleUI.btn_guild", 86407},
    {Btn::RANK, "rank", "BattleUI.btn_rank", 86406},
    {Btn::SHOP, "shop", "BattleUI.btn_shop", 86405},
    {Btn::RUNE, "rune", "BattleUI.btn_rune", 100985},
    {Btn::YINYUAN, "marry", "BattleUI.btn_marry", 50102001},   // 姻缘
    {Btn::MARKET, "market", "BattleUI.btn_market", 50102002},  // 市场
    {Btn::UNION, "union", "BattleUI.btn_union", 50102003},     // 阵营
    {Btn::BOSS, "boss", "BattleUI.btn_boss", 50102004},        // 首领
    {Btn::PLAY, "play", "BattleUI.btn_play", 86411},
    {Btn::COPY, "copy", "BattleUI.btn_copy", 86412},
    {Btn::MULTIDUP, "multiCopy", "BattleUI.btn_multiCopy", 70526},
    {Btn::FEEDBACK, "feedback", "BattleUI.btn_feedback", 100215},
    {Btn::OPERATEACTIVITY, "operateactivity", "BattleUI.btn_operateactivity", 86414},
    {Btn::CLASSIFY, "classify", "BattleUI.btn_classify", 86415},
    {Btn::OPENSERVER, "openserver", "BattleUI.btn_openserver", 86417},
    {Btn::WELFARE, "welfare", "BattleUI.btn_welfare", 86413},
    {Btn::SEVENDAYLOGIN, "activity", "BattleUI.btn_activity", 100454},
    {Btn::DAILYLOTTERY, "dailylottery", "BattleUI.btn_dailylottery", 86421},
    {Btn::INVESTPLAN, "investplan", "BattleUI.btn_openserver", 71302},
    {Btn::HUNDREDFEEDBACK, "hundredfeedback", "BattleUI.btn_hundredfeedback", 50102010},
    {Btn::CONVOYTITLE, "convoy", "BattleUI.btn_convoy", 100216},
    {Btn::EXPLORATION, "exploration", "BattleUI.btn_exploration", 50102005},  // 秘境探险
    {Btn::FESTIVALACTIVITY, "festival", "BattleUI.btn_festival", 50102011},
    {Btn::PYRAMID, "pyramid", "BattleUI.btn_pyramid", 100829},
    {Btn::TURNPLATE, "turntable", "BattleUI.btn_turntable", 100477},
    {Btn::KICKEGG, "kickegg", "BattleUI.btn_kickegg", 105000},
    {Btn::HAPPY_7_DAY, "happy7day", "BattleUI.btn_happy7day", 50102006},  // 开服七天乐
    {Btn::CASH_GIFT, "gift", "BattleUI.btn_gift", 50102007},              // 现金礼包
    {Btn::NIAN_SHOU, "nianshou", "BattleUI.btn_nianshou", 50102008},      // 年兽狂欢
    {Btn::FESTIVALACTIVITY2, "festival2", "BattleUI.btn_festival2", 50102011},
    {Btn::SEARCHGOLD, "searchGold", "BattleUI.btn_searchGold", 133220},
    {Btn::RANKFUND, "investplan2", "BattleUI.btn_investplan2", 135147},
    {Btn::FIRSTCHARGEGIFT, "firstrechargereward", "BattleUI.btn_firstrechargereward", 86419},
    {Btn::PAY, "pay", "BattleUI.btn_pay", 50102009},  // 充值
    {Btn::RESDOWNLOAD, "download", "BattleUI.btn_download", 86420},
    {Btn::STAMINA, "getStamina", "BattleUI.btn_getStamina", 50102012},
    {Btn::POOL, "pool", "BattleUI.btn_pool", 86410},
    {Btn::OPENCLASSIFY, "openclassify", "BattleUI.btn_openserver", 86415},
};
// Stops the build if a button is added or removed without a change to TOTALBTNNUM.
static_assert(std::size(allButtons) == FuncOpenDefine::TOTALBTNNUM);

// These two functions have no button of their own, so finalPosIndex names FORGE, where their icons
// fly. Their icon is a file path, unlike those in the table above.
static constexpr BtnInfo refineIcon{Btn::FORGE, "forge", "ui/icon/feature/24.png", 100484};
static constexpr BtnInfo foundryIcon{Btn::FORGE, "forge", "ui/icon/feature/23.png", 100188};

// A function that isn't listed gets ENTRY_NONE from backstageEntry(). The first match counts, so
// list a function once.
static constexpr std::pair<SYSFUNCDEFINE, ClosedEntry> BACKSTAGE_ENTRY[] = {
    {OPERATE_ACTIVITY, ENTRY_ACTIVITY},
    {WELFAREHALL, ENTRY_WELFARE},
    {DUP, ENTRY_DUP},
    {PLAY_HALL, ENTRY_PLAY},
    {MALL, ENTRY_SHOP},
    {ADVICE_FEEDBACK, ENTRY_ADVICE_FEEDBACK},
    {DAILYLOTTERY, ENTRY_DAILY_LOTTERY},
    {RES_DOWNLOAD, ENTRY_RES_DOWNLOAD},
    {FIRSTCHARGEGIFT, ENTRY_FIRST_CHARGE},
    {SEVENDAYLOGIN, ENTRY_SEVEN_DAY_LOGIN},
    {OPENACTIVITY, ENTRY_OPEN},
    {ROLE, ENTRY_CHAR},
    {MOUNT_HORSE, ENTRY_MOUNT_RIDE},
    {EQUIP_STRENGTH, ENTRY_EQUIP},
    {RANK_ALL, ENTRY_RANKING},
    {GUILD, ENTRY_GUILD},
    {SWORD_POOL, ENTRY_POOL},
    {PHOTO, ENTRY_ATLAS},
    {UNION, ENTRY_UNION_BATTLE},
    {YINYUAN, ENTRY_YINYUAN},
};

// Looks the caption up at each call, so the constant tables need to hold only its id.
std::string BtnInfo::funcName() const { return lang(text); }

namespace FuncOpenDefine {

// ---- the tables

std::span<const BtnInfo> BTNINFOCNF() { return allButtons; }

const BtnInfo* btnInfo(Btn button) { return findIn(allButtons, button, &BtnInfo::finalPosIndex); }

const BtnInfo* otherBtnInfo(SYSFUNCDEFINE function) {
    if (function == EQUIP_REFINE) return &refineIcon;
    return function == EQUIP_FOUNDRY ? &foundryIcon : nullptr;
}

std::optional<FuncRow> rowOf(Btn button) {
    int number = int(button);
    // The tests go upwards, and each relies on the ones before it. FORGE (3) is in the bottom row,
    // BOSS (51) in the top row, PAY (151) in ROW_TOP3 and POOL (201) in ROW_TOP_LEFT.
    if (number <= 0) return {};
    if (number <= FUNCBTNLINE::BOTTOM) return ROW_BOTTOM;
    if (number <= FUNCBTNLINE::TOP) return ROW_TOP;
    // The second half catches numbers from 249 on, such as OPENCLASSIFY (1001), which would
    // otherwise end up in ROW_TOP_LEFT.
    if (number <= FUNCBTNLINE::TOP2 || number >= FUNCBTNLINE::TOP_LEFT) return ROW_ACTIVITY;
    return number <= FUNCBTNLINE::TOP3 ? ROW_TOP3 : ROW_TOP_LEFT;
}

ClosedEntry backstageEntry(SYSFUNCDEFINE function) {
    for (auto [listed, entry] : BACKSTAGE_ENTRY) {
        if (listed == function) return entry;
    }
    return ENTRY_NONE;
}

FuncButtons WELFARE_LIST() {
    return {Btn::OPERATEACTIVITY, Btn::OPENSERVER,  Btn::SEVENDAYLOGIN, Btn::DAILYLOTTERY, Btn::WELFARE,
            Btn::CONVOYTITLE,     Btn::EXPLORATION, Btn::INVESTPLAN,    Btn::RANKFUND};
}

FuncButtons CLASSIFY(BtnGroup group) {
    switch (group) {
    // The only group that changes. It is the result of the last refreshActivityClassfy(), so it
    // matches the screen only after the rows have been arranged.
    case BtnGroup::ACTIVITY: return kept<FuncOpenInfo>().overflow();
    case BtnGroup::FESTIVAL_ACTIVITY:
        return {Btn::FESTIVALACTIVITY2, Btn::PYRAMID, Btn::TURNPLATE, Btn::KICKEGG, Btn::NIAN_SHOU, Btn::SEARCHGOLD};
    case BtnGroup::ICON_TIPS:
        return {Btn::FIRSTCHARGEGIFT, Btn::HUNDREDFEEDBACK,  Btn::INVESTPLAN,      Btn::RANKFUND, Btn::SEVENDAYLOGIN,
                Btn::OPENSERVER,      Btn::FESTIVALACTIVITY, Btn::OPERATEACTIVITY, Btn::WELFARE};
    // The remaining groups are empty, so getClassifyOpenNum() gives 0 for them.
    default: return {};
    }
}

// refreshActivityClassfy() filters this list by the row, not the row by this list. A button that
// the row contains twice therefore appears once, and a new button needs an entry here to get a
// place in the row.
FuncButtons FuncIconShowOrder() {
    return {Btn::FIRSTCHARGEGIFT, Btn::HAPPY_7_DAY,      Btn::OPENSERVER,        Btn::HUNDREDFEEDBACK, Btn::INVESTPLAN,
            Btn::RANKFUND,        Btn::FESTIVALACTIVITY, Btn::SEVENDAYLOGIN,     Btn::PYRAMID,         Btn::TURNPLATE,
            Btn::KICKEGG,         Btn::NIAN_SHOU,        Btn::DAILYLOTTERY,      Btn::EXPLORATION,     Btn::WELFARE,
            Btn::CONVOYTITLE,     Btn::CASH_GIFT,        Btn::FESTIVALACTIVITY2, Btn::OPERATEACTIVITY};
}

// ---- which of them are open

bool checkActivityBtnOpen(Btn button) {
    const FuncOpenInfo& info = kept<FuncOpenInfo>();
    // Several functions may share a button, and one open function is enough. The list is the
    // client's, so isServerFuncOpen() adds the other half of the check.
    return std::ranges::any_of(info.openList(), [&](SYSFUNCDEFINE function) {
        const FunctionOpenRow* row = conf::function_open().find(function);
        return row && Btn(row->btn_id) == button && info.isServerFuncOpen(function);
    });
}

// Counts buttons, not functions: two open functions behind the same button count once.
int getClassifyOpenNum(BtnGroup group) { return int(std::ranges::count_if(CLASSIFY(group), checkActivityBtnOpen)); }

// ACTIVITY comes first, because it may also contain the button of a single open festival.
std::optional<int> checkInClassify(Btn button) {
    for (BtnGroup group : {BtnGroup::ACTIVITY, BtnGroup::FESTIVAL_ACTIVITY}) {
        // The result describes the group, not the button. If PYRAMID and KICKEGG are open and
        // neither has overflowed, both give 2; if PYRAMID is the only open festival, it gives 1.
        if (contains(CLASSIFY(group), button)) return getClassifyOpenNum(group);
    }
    return {};
}

}
