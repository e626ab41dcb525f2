// All screens of items, each with the example that it is tried with.

#include "modules/item/Screens.h"

#include "config/ItemDefine.h"
#include "core/ui/PopUps.h"
#include "modules/item/popups/AwardPopup.h"
#include "modules/item/popups/ItemGainShowUI.h"
#include "modules/item/tips/EquipCompareUI.h"
#include "modules/item/tips/EquipTipUI.h"
#include "modules/item/tips/ItemTipUI.h"
#include "modules/item/tips/OverViewTipUI.h"
#include "modules/item/tips/SmallPrompts.h"
#include "modules/item/tips/TwoColumnTips.h"

static constexpr int awardsZOrder = 700, tipsZOrder = 800;  // a tip lies over the awards whose cell has opened it

// From a table, a link or the command line a unit is written as an award is: item,count,step,strength,time.
static void parseArgument(const std::string& cell, BagUnit& unit) {
    Award award;
    parseCell(cell, award);
    unit = toUnit(award);
}
static void parseArgument(const std::string& cell, std::optional<BagUnit>& unit) {
    parseArgument(cell, unit.emplace());
}
static void parseArgument(const std::string& cell, EquipTip& tip) { parseArgument(cell, tip.unit); }
static void parseArgument(const std::string& cell, EquipCompare& compare) { parseArgument(cell, compare.unit); }
static void parseArgument(const std::string& cell, ItemTip& tip) { parseCell(cell, tip.itemTId); }
static void parseArgument(const std::string& cell, ItemAward& award) { parseCell(cell, award.units); }

static void addTipScreens(UIManager& manager) {
    const ScreenEntry tip{.foreground = Foreground::show, .zOrder = tipsZOrder},
        twoColumns{.foreground = Foreground::show, .layout = "item/TwoColumnTipUISkin", .zOrder = tipsZOrder};
    const BagUnit sword{
        .itemTId = 9011003, .pos = 1, .cnt = 1, .strength = 7, .step = 3, .stone = {8010003, 1, 0}, .power = 5200};
    const BagUnit saddle{.itemTId = 11010001, .cnt = 1, .strength = 3, .step = 3, .refinement_lv = 1};
    manager.add<ItemTipUI>(Screen::ItemTipUI, tip, {STRENGTH_STONE_TID});
    manager.add<OverViewTipUI>(Screen::OverViewTipUI, tip, 21010002);
    manager.add<EquipTipUI>(Screen::EquipTipUI, tip, {sword});
    manager.add<EquipCompareUI>(Screen::EquipCompareUI, tip, {sword});
    manager.add<OtherEquipTipUI>(Screen::OtherEquipTipUI, twoColumns, saddle, TipColumns::compare, false);
    manager.add<RoleEquipTipUI>(Screen::RoleEquipTipUI, twoColumns, sword, TipColumns::compare, false);
    manager.add<RoleEquipUpgradeUI>(Screen::RoleEquipUpgradeUI, {}, sword, BagUnit{.power = 5000});
    manager.add<MeltingAttrUI>(Screen::MeltingAttrUI, {.foreground = Foreground::show}, 3);
}

static void addAwardScreens(UIManager& manager) {
    const ScreenEntry popup{.foreground = Foreground::show, .zOrder = awardsZOrder};
    const Awards some{{GOLD_CARD_TID, 2}, {BINDGOLD_CARD_TID, 30}, {ITEM_EXPLORATION, 5}};
    manager.add<ShowAwardUI>(Screen::ShowAwardUI, {.isAnchored = true, .zOrder = awardsZOrder}, {.awards = some});
    manager.add<ItemViewTipsUI>(Screen::ItemViewTipsUI, popup, {"宝箱奖励", some});
    manager.add<ItemAwardUI>(Screen::ItemAwardUI, popup, {.units = some, .flyToBag = true});
    manager.add<ItemAwardUI2>(Screen::ItemAwardUI2, {.foreground = Foreground::world, .zOrder = awardsZOrder},
                              {.units = some, .flyToBag = true});
    manager.add<ItemReceiveUI>(
        Screen::ItemReceiveUI,
        {.foreground = Foreground::show, .layout = "item/ItemAwardUISkin", .zOrder = awardsZOrder}, some, "");
    Awards many;  // it shows only as long as some wait
    for (int line = 0; line < 12; ++line) many.insert(many.end(), some.begin(), some.end());
    manager.add<ItemGainShowUI>(Screen::ItemGainShowUI, {.foreground = Foreground::world, .isPlayAudio = false}, many);
    popUps().add(Screen::ItemAwardUI, Comes::afterFights);
    popUps().add(Screen::ItemAwardUI2, Comes::asLine);
    popUps().add(Screen::ItemReceiveUI, Comes::afterFights);
    popUps().addGathering(Screen::ShowAwardUI, Comes::afterFights);
}

void addItemScreens(UIManager& manager) {
    addTipScreens(manager);
    addAwardScreens(manager);
}
