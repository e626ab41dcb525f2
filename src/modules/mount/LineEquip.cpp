/*
 * Sorts the growth lines' equipment in the bag into better pieces and refining material, and
 * derives from that what a slot can do next. lineEquipInBag picks the pieces, checkMaterial
 * compares each with the worn one, and sortedEquip collects both groups for the slot's state.
 * Other functions carry refinement over to a new piece or open the matching window. The lists hold
 * copies of the units, so changing them leaves the bag as it is.
 */
#include "modules/mount/LineEquip.h"

#include "config/EquipTables.h"
#include "config/ItemRow.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountLogic.h"

#include <set>

static auto levelsOf(const BagUnit& unit) { return std::tuple(unit.step, unit.strength, unit.refinement_lv); }

bool Mount::checkMaterial(BagType container, int slot, const BagUnit& unit, Candidates& candidates) {
    std::vector<BagUnit>& better = candidates[container][slot];
    const BagUnit* worn = Bag::getItemByPos(container, slot);
    // With step 3, strength 5 and refinement 2 worn, an equal piece is material and one of step 4
    // with strength 0 is better. One of step 2 with strength 9 is neither.
    bool isMaterial =
        worn && unit.step <= worn->step && unit.strength <= worn->strength && unit.refinement_lv <= worn->refinement_lv;
    bool mayReplace = !worn || unit.step >= worn->step;  // a piece of a lower step can't replace the worn one
    // Duplicates are found by step, strength and refinement level only; other differences, such as
    // power, don't count.
    if (!isMaterial && mayReplace && !contains(better, levelsOf(unit), levelsOf)) better.push_back(unit);
    return isMaterial;
}

static std::vector<BagUnit> lineEquipInBag(std::optional<BagType> container, std::optional<int> slot) {
    std::vector<BagUnit> items;
    for (const auto& [pos, unit] : Bag::getBagByType(BagType::BAG)) {
        const ItemRow& item = Item::getItemConfig(unit.itemTId);
        std::optional<BagType> wornIn = ItemType2BagType(item.type);
        // Kinds without a container are dropped here. sortedEquip relies on this when it reads the
        // container without a check.
        if (!Item::isGrowthLineEquip(item) || !wornIn) continue;
        if ((container && container != wornIn) || (slot && slot != item.subtype)) continue;
        items.push_back(unit);
    }
    return items;
}

std::vector<BagUnit> Mount::getMountEquipItems(std::optional<BagType> container, std::optional<int> slot) {
    std::vector<BagUnit> items = lineEquipInBag(container, slot);
    // A stable sort keeps pieces of the same step in the order of the bag.
    std::ranges::stable_sort(items, std::greater(), &BagUnit::step);
    return items;
}

Mount::MountEquipItems Mount::sortedEquip(std::optional<BagType> container, std::optional<int> slot) {
    MountEquipItems items;
    for (const BagUnit& unit : lineEquipInBag(container, slot)) {
        const ItemRow& item = Item::getItemConfig(unit.itemTId);
        if (checkMaterial(*ItemType2BagType(item.type), item.subtype, unit, items.candidates))
            items.list.push_back(unit);
    }
    std::ranges::stable_sort(items.list, std::greater(), &BagUnit::step);
    return items;
}

void Mount::useRefinementExp(BagUnit& piece) {
    auto nextLevel = [&] { return Item::getEquipRefinementAttr(piece.step, piece.refinement_lv + 1); };
    // Ends when the table has no further level for this step or the experience doesn't suffice. If
    // the next levels cost 100, 120 and 200, then 250 experience gives two levels and leaves 30.
    while (nextLevel() && piece.refinement_exp >= nextLevel()->upgrade_exp) {
        // The cost has to be paid before the level rises, because nextLevel() looks one above the
        // current level.
        piece.refinement_exp -= nextLevel()->upgrade_exp;
        ++piece.refinement_lv;
    }
}

void Mount::takeOverRefinement(BagUnit& worn, BagUnit& piece) {
    auto refinementOf = [](const BagUnit& unit) { return std::pair(unit.refinement_lv, unit.refinement_exp); };
    // The level counts first, then the experience: level 4 with 10 beats level 2 with 500. If both
    // are equal, nothing is swapped.
    if (piece.step < worn.step || refinementOf(worn) <= refinementOf(piece)) return;
    std::swap(worn.refinement_lv, piece.refinement_lv);
    std::swap(worn.refinement_exp, piece.refinement_exp);
    // The costs depend on the step, so the experience taken over may suffice for more levels on
    // the new piece.
    useRefinementExp(piece);
}

bool Mount::isStronger(const BagUnit& piece, const BagUnit& worn) {
    // Either reason is enough, so two pieces can each be stronger than the other: one by its step,
    // one by its power.
    return std::pair(piece.step, piece.strength) > std::pair(worn.step, worn.strength) || piece.power > worn.power;
}

static bool canRefine(const BagUnit& worn, int itemType, const std::vector<BagUnit>& material) {
    const ItemRefinementRow* next = Item::getEquipRefinementAttr(worn.step, worn.refinement_lv + 1);
    if (!next || worn.step > MountLogic::getMaxStepToEquipType(itemType)) return false;
    // If the next level costs 100 and 30 are there, 70 are missing. Two pieces worth 40 each bring
    // that to 30 and then -10, which is enough.
    std::int64_t need = next->upgrade_exp - worn.refinement_exp;
    for (const BagUnit& piece : material) {
        // Pieces the player can't wear don't count towards the experience.
        if (!MountLogic::checkCanWear(piece)) continue;
        need -= Item::getEquipRefineExpByStep(piece.step, piece.refinement_lv);
        if (need <= 0) return true;
    }
    return false;
}

MOUNT_EQUIP_STATE Mount::getMountEquipStateByItemTId(int itemTId) {
    using enum MOUNT_EQUIP_STATE;
    if (itemTId == 0) return NONE;
    const ItemRow* item = conf::item_data().find(itemTId);
    std::optional<BagType> container = item ? ItemType2BagType(item->type) : std::nullopt;
    if (!container) return NORMAL;

    const BagUnit* worn = Bag::getWornInPlaceOf(*item);
    MountEquipItems items = sortedEquip(container, item->subtype);
    // If the bag had no piece for this place, this creates an empty list, which reads as nothing
    // better.
    const std::vector<BagUnit>& better = items.candidates[*container][item->subtype];
    // Refining is considered only when no better piece lies in the bag, and it needs a worn piece.
    if (better.empty()) return worn && canRefine(*worn, item->type, items.list) ? CAN_REFINE : NORMAL;
    if (std::ranges::none_of(better, MountLogic::checkCanWear)) return NORMAL;  // then refining isn't reported either
    return worn ? CAN_STEP : CAN_WEAR;
}

bool Mount::hasMountEquipUse(int itemTId) {
    MOUNT_EQUIP_STATE state = getMountEquipStateByItemTId(itemTId);
    return state != MOUNT_EQUIP_STATE::NONE && state != MOUNT_EQUIP_STATE::NORMAL;
}

void Mount::openLineOf(const ItemRow& item) {
    if (auto line = MountLogic::getFunTypeToEquipType(item.type)) MountLogic::openMountUI(*line);
}

void Mount::openRefiningOf(const ItemRow& item) {
    if (auto line = MountLogic::getFunTypeToEquipType(item.type)) {
        // The item's subtype is its place, and so the slot to select.
        MountLogic::openEquipRefineUI({.funStr = *line, .index = item.subtype, .isGuide = true});
    }
}
