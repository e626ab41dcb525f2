// All tips, each with an example for tests.

#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/itemTips/EquipCompareUI.h"
#include "modules/itemTips/EquipTipUI.h"
#include "modules/itemTips/ItemTipUI.h"
#include "modules/itemTips/OverViewTipUI.h"
#include "modules/itemTips/SmallPrompts.h"
#include "modules/itemTips/TwoColumnTips.h"

static constexpr int tipsZOrder = 800;  // above the awards whose cells open tips

// In tables, links and on the command line a unit is written like an award: item,count,step,strength,time.
static void parseArgument(const std::string& cell, BagUnit& unit) {
    Award award;
    parseCell(cell, award);
    unit = toUnit(award);
}
// emplace() creates the unit first, so an argument that is given leaves the optional filled.
static void parseArgument(const std::string& cell, std::optional<BagUnit>& unit) {
    parseArgument(cell, unit.emplace());
}
// Only the unit is read from the text; the other fields of the tip keep their defaults. The same
// holds for a comparison.
static void parseArgument(const std::string& cell, EquipTip& tip) { parseArgument(cell, tip.unit); }
static void parseArgument(const std::string& cell, EquipCompare& compare) { parseArgument(cell, compare.unit); }
// This tip knows no unit, so the text is read straight into the template id.
static void parseArgument(const std::string& cell, ItemTip& tip) { parseCell(cell, tip.itemTId); }

// Registers each screen with its entry and the arguments of its example. These have to match the
// parameters of the screen's onShow().
static const Feature itemTips("itemTips", [](Client& client) {
    UIManager& manager = client.uiManager;
    constexpr const char* twoColumns = "itemTips/TwoColumnTipUISkin";
    const ScreenEntry tip{.foreground = Foreground::presentation, .zOrder = tipsZOrder};
    // Step and strength are above 0, since EquipTipUI shows equipment with 0 in both as a plain
    // description.
    const BagUnit sword{
        .itemTId = 9011003, .pos = 1, .cnt = 1, .strength = 7, .step = 3, .stone = {8010003, 1, 0}, .power = 5200};
    const BagUnit saddle{.itemTId = 11010001, .cnt = 1, .strength = 3, .step = 3, .refinement_lv = 1};
    manager.add<ItemTipUI>(Screen::ItemTipUI, tip, {STRENGTH_STONE_TID});
    manager.add<OverViewTipUI>(Screen::OverViewTipUI, tip, 21010002);
    manager.add<EquipTipUI>(Screen::EquipTipUI, tip, {sword});
    manager.add<EquipCompareUI>(Screen::EquipCompareUI, tip, {sword});
    // Both two-column tips use the same layout, so it is named in their entries.
    manager.add<OtherEquipTipUI>(
        Screen::OtherEquipTipUI,
        {.foreground = Foreground::presentation, .layout = twoColumns, .zOrder = tipsZOrder, .isUnused = true}, saddle,
        TipColumns::compare, false);
    manager.add<RoleEquipTipUI>(
        Screen::RoleEquipTipUI,
        {.foreground = Foreground::presentation, .layout = twoColumns, .zOrder = tipsZOrder, .isUnused = true}, sword,
        TipColumns::compare, false);
    // The second unit is the piece before the upgrade. With 5200 against 5000, the example shows a
    // rise of 200.
    manager.add<RoleEquipUpgradeUI>(Screen::RoleEquipUpgradeUI, {.isUnused = true}, sword, BagUnit{.power = 5000});
    manager.add<MeltingAttrUI>(Screen::MeltingAttrUI, {.foreground = Foreground::presentation, .isUnused = true}, 3);
});
