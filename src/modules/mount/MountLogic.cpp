/*
 * Answers questions about the growth lines for other screens, opens their windows and sends two
 * equipment requests to the server. Most questions arrive with an item template or an item type.
 * The template leads to its config row, the row to the item type, and the type to the entry of the
 * line in TAB_LIST, whose sType then selects the line's state in mountInfo(). The functions here
 * don't change that state.
 */
#include "modules/mount/MountLogic.h"

#include "config/GrowthLineRow.h"
#include "config/ItemRow.h"
#include "core/Kept.h"
#include "core/net/Network.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountInfo.h"

#include <fmt/format.h>

static const MountKind* lineFor(int itemType) { return findIn(MountDefine::TAB_LIST, itemType, &MountKind::equipType); }

// nullptr has two causes: the template has no config row, or its type isn't the equipment of a
// line.
static const MountKind* lineForItem(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item ? lineFor(item->type) : nullptr;
}

LineLooks& lineLooks() { return kept<LineLooks>(); }

namespace MountLogic {

// ---- screens

// If the server closes ENTRY_MOUNT_RIDE, no line's window opens. A single line's closed entry only hides its tab.
static bool mayOpenOrSay(MountType type) {
    return Gate().func(MountDefine::kindOf(type).function).entry(ENTRY_MOUNT_RIDE).checkOrSay();
}

bool openMountUI(MountType type) {
    if (!mayOpenOrSay(type)) return false;
    uiManager().openUI(Screen::MountUI, MountDefine::kindOf(type).funStr);
    return true;
}

bool openUsePillUI(MountType type, Mount::Pill pill, int itemTId) {
    if (!mayOpenOrSay(type)) return false;
    uiManager().openUI(Screen::MountUsePillUI, type, pill, itemTId);
    return true;
}

void openEquipRefineUI(const EquipRefineChoice& choice) {
    // While the window is open, a new choice is dropped, so the window keeps its line and slot.
    if (uiManager().isUIOpened(Screen::MountRefineUI)) return;
    uiManager().openUI(Screen::MountRefineUI, choice);
}

// ---- a line's current state

int getStepByFunTypeStr(MountType type) { return mountInfo()[type].step; }
std::int64_t getCurPower(MountType type) { return mountInfo()[type].curPower; }
int getMountFigureStep(MountType type) { return mountInfo().getFigureShowIndex(type); }
std::string getStrByType(MountType type) { return lang(MountDefine::kindOf(type).lineName); }

bool mountNotice() {
    auto hasNotice = [](const MountKind& kind) { return mountInfo().checkPageNotice(kind.sType); };
    return std::ranges::any_of(MountDefine::TAB_LIST, hasNotice);
}

// ---- by its equipment

std::optional<MountType> getFunTypeToEquipType(int itemType) {
    const MountKind* kind = lineFor(itemType);
    return kind ? std::optional(kind->sType) : std::nullopt;
}

std::optional<MountType> getTypeStrByEquipID(int itemTId) {
    const MountKind* kind = lineForItem(itemTId);
    return kind ? std::optional(kind->sType) : std::nullopt;
}

int getStepToEquipType(int itemType) {
    const MountKind* kind = lineFor(itemType);
    return kind ? mountInfo()[kind->sType].step : 0;
}

int getMaxStepToEquipType(int itemType) {
    const MountKind* kind = lineFor(itemType);
    return kind ? kind->maxStep() : 0;
}

std::string getStrByEquipType(int itemType) {
    const MountKind* kind = lineFor(itemType);
    return kind ? lang(kind->lineName) : "";
}

std::string getMountTipsTitleString(int itemType, int bigStep) {
    const MountKind* kind = lineFor(itemType);
    // A line without a tipsTitle gives "" too, just like an item type that belongs to no line.
    return kind && kind->tipsTitle ? lang(kind->tipsTitle, bigStep) : "";
}

// ---- pills

PillCount getPillCount(MountType type, Mount::Pill pill) {
    const StepRow* row = mountInfo().currentRow(type);
    // The maximum comes from the row of the current step, so it can change when the line rises.
    // Without a row the result is 0 of 0, which checkItemDanCanUse reports as a step that is too
    // low.
    return row ? PillCount{mountInfo()[type].pillsUsed(pill), MountInfo::pillOf(*row, pill).max} : PillCount{};
}

// The step is checked before the limit, so a line that fails both gets PILL_STEP_TOO_LOW. A
// refusal returns `count` as it came in.
PillCheck checkItemDanCanUse(int itemTId, std::int64_t count, Mount::Pill pill) {
    const ItemLimit* limit = ItemLimitCnf(itemTId);
    require(limit, "成长线装备新增这里还未处理");
    // The limit row names its line by the item type of that line's equipment.
    MountType type = lineFor(limit->moduleType)->sType;
    auto [used, max] = getPillCount(type, pill);
    bool isTooLow = mountInfo()[type].step < limit->moduleStep || max == 0;  // 0: only later steps allow these pills
    if (isTooLow) return {false, PILL_STEP_TOO_LOW, count, getStrByType(type)};
    if (max <= used) {
        int text = MountDefine::kindOf(type).textOfFull(itemTId, used);
        return {false, PILL_LIMIT_REACHED, count, getStrByType(type), text};
    }
    // The count is cut to the room that is left: with 7 of 10 pills used, a request for 5 gives 3.
    // The reason is a filler here, because it has a meaning only for unusable pills.
    return {true, PILL_STEP_TOO_LOW, std::min<std::int64_t>(count, max - used), getStrByType(type)};
}

// ---- pieces of equipment

bool checkCanWear(const BagUnit& unit) {
    // The piece's own step selects the row, and the row's step is what the line must have reached.
    // A piece whose step has no row can't be worn.
    const StepLimitRow* limit = conf::advanced_step_limit().find(unit.step);
    const MountKind* kind = lineForItem(unit.itemTId);
    return limit && kind && limit->step <= mountInfo()[kind->sType].step;
}

static bool isBetterThanWorn(const BagUnit& unit, const MountKind& kind) {
    const BagUnit* worn = Bag::getItemByItemTId(unit.itemTId, kind.bagType);
    // Pairs compare the step first and the strength only on a tie: step 3 with strength 0 beats
    // step 2 with strength 9. An equal piece isn't better, and without a worn counterpart the
    // answer is false.
    return worn && std::pair(unit.step, unit.strength) > std::pair(worn->step, worn->strength);
}

// Doesn't look at the line's step, so a better piece may still be too high to wear. checkCanWear
// answers that.
bool checkHeihtEqeip(const BagUnit& unit) {
    const MountKind* kind = lineForItem(unit.itemTId);
    if (!kind || !Item::isGrowthLineEquip(Item::getItemConfig(unit.itemTId))) return false;
    return Bag::getBagByType(kind->bagType).empty() || isBetterThanWorn(unit, *kind);
}

std::string getEquipName(int itemTId, int step, int strength) {
    const ItemRow& item = Item::getItemConfig(itemTId);
    // The last part depends on step and strength, so one template can have several pictures. Type
    // 5, subtype 3 and background 4 give "equip_5_3_4".
    return fmt::format("equip_{}_{}_{}", item.type, item.subtype,
                       equipBgColor(Item::getItemColor(itemTId, step, strength)));
}

void openMountEquipUI(const BagUnit& unit) {
    const MountKind* kind = lineForItem(unit.itemTId);
    if (!kind || !isBetterThanWorn(unit, *kind) || unit.step > mountInfo()[kind->sType].step) return;
    // The item's subtype is its position in the line's bag. This is just a request: the local bags
    // stay as they are here.
    network().sendMsg(CS_BAG_DRAG{.fromBag = BagType::BAG,
                                  .fromPos = unit.pos,
                                  .toBag = kind->bagType,
                                  .toPos = Item::getItemConfig(unit.itemTId).subtype});
}

void changeMountEquip(int itemTId, std::int64_t wornId, std::int64_t newId, int mode) {
    // The template serves to find the line's bag. Both ids and the mode are sent as given, and for
    // an item of no line nothing is sent.
    if (const MountKind* kind = lineForItem(itemTId)) {
        network().sendMsg(
            CS_GROWTH_EQUIP_STEP{.bagType = kind->bagType, .itemId = wornId, .targetItemId = newId, .mode = mode});
    }
}

}
