/*
 * Works out what can be done with the pieces that growth lines wear. For each worn piece,
 * getTargetEquipData() collects its table rows, looks for a better piece in the bag and judges
 * whether strength and step can rise. combinationData() then sets the current piece beside three
 * possible futures: stepped up, strengthened and refined. These are only calculated on copies; the
 * worn pieces stay unchanged.
 */
#include "modules/mount/MountEquip.h"

#include "config/EquipTables.h"
#include "config/ItemRow.h"
#include "core/utils/Lang.h"
#include "modules/item/EquipDetails.h"
#include "modules/master/Bag.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountLogic.h"
#include "modules/public/PublicDefine.h"

#include <fmt/format.h>

namespace MountEquip {

Mount::MountEquipItems getMountEquipMaterial() {
    return {Mount::getMountEquipItems(), Mount::sortedEquip().candidates};
}

std::int64_t expOfMaterial(const BagUnit& piece) {
    const ItemUpgradeRow* row = Item::getEquipUpgradeAttr(piece.itemTId, piece.step);
    // A piece without a row is worth 0 and leaves a warning, so one gap in the table doesn't stop
    // the sum in getMaterialAllExp().
    if (!row) warnOnce(fmt::format("item_upgrade_config error! itemTId = {}, step = {}", piece.itemTId, piece.step));
    return row ? row->strengthen_exp : 0;
}

std::int64_t getMaterialAllExp() {
    std::int64_t sum = 0;
    for (const BagUnit& piece : Mount::getMountEquipItems()) sum += expOfMaterial(piece);
    return sum;
}

// ---- a piece's current state

static int lastStepOf(const BagUnit& unit) { return int(Item::getEquipUpgrade(unit.itemTId).size()); }

// The limit belongs to the piece's present step. A step without a row counts as full, so no
// further strength is offered there.
static bool isFullyStrengthened(const BagUnit& unit) {
    const ItemUpgradeRow* row = Item::getEquipUpgradeAttr(unit.itemTId, unit.step);
    return !row || unit.strength >= row->max_level;
}

// The best piece in the bag up to the line's step, or else one of the next, even if the line can't wear it yet.
static std::optional<BagUnit> getMaterialEquip(const BagUnit& worn, const ItemRow& item, BagType bagType) {
    // If the line allows step 5, beyond is 6: pieces up to 5 compete for within, and only those of
    // exactly 6 can become next.
    int beyond = MountLogic::getStepToEquipType(item.type) + 1;
    auto distance = [&](const BagUnit& piece) { return std::abs(std::int64_t(piece.step) - worn.step); };
    std::optional<BagUnit> within, next;
    Mount::Candidates better = Mount::sortedEquip(bagType, item.subtype).candidates;
    for (const BagUnit& piece : better[bagType][item.subtype]) {
        // The piece farthest from the worn step wins, and the first one stays on a tie. With step
        // 3 worn, a limit of 5 and candidates of 4, 5 and 6, the result is 5; the 6 is returned
        // only if nothing is within.
        if (piece.step < beyond && (!within || distance(piece) > distance(*within))) within = piece;
        if (piece.step == beyond && !next) next = piece;
    }
    return within ? within : next;
}

static EquipStrengthState getEquipRefineState(const BagUnit& worn) {  // can its strength rise?
    if (isFullyStrengthened(worn)) return EquipStrengthState::MAX;
    if (Mount::getMountEquipItems().empty()) return EquipStrengthState::NO_MATERIAL;
    const ItemUpgradeExpRow* next = Item::getEquipUpgradeExpAttr(worn.itemTId, worn.strength + 1);
    // The experience already in the piece counts too: if the next level needs 500 and the piece
    // has 120, material worth 380 is just enough.
    bool reaches = !next || next->upgrade_exp <= worn.exp + getMaterialAllExp();
    return reaches ? EquipStrengthState::CAN_UP : EquipStrengthState::TOO_LITTLE;
}

static EquipStepState getEquipStepState(const LinePieceView& piece) {
    // The number of upgrade rows serves as the last step, which relies on the table having one row
    // for each step from 1.
    if (piece.unit.step == lastStepOf(piece.unit)) return EquipStepState::MAX;
    if (!piece.material) return EquipStepState::NO_MATERIAL;
    bool outOfReach = piece.material->step > MountLogic::getStepToEquipType(piece.cfg->type);
    return outOfReach ? EquipStepState::NEXT_UP : EquipStepState::CAN_UP;
}

LinePieceView getTargetEquipData(const BagUnit& worn, BagType bagType) {
    LinePieceView piece{.unit = worn,
                        .cfg = &Item::getItemConfig(worn.itemTId),
                        .attr = Item::getEquipUpgradeExpAttr(worn.itemTId, worn.strength),
                        .refinementAttrConfig = Item::getEquipRefinementAttr(worn.step, worn.refinement_lv)};
    if (piece.attr && !piece.attr->attrib.empty()) piece.attrId = piece.attr->attrib.front().type;
    if (std::optional<AttCnf> attribute = attCnf(piece.attrId)) piece.attrName = lang(attribute->langId);
    piece.material = getMaterialEquip(worn, *piece.cfg, bagType);
    piece.refineState = getEquipRefineState(worn);
    // Has to come after the search for material, because getEquipStepState() reads both material
    // and cfg from the view.
    piece.stepState = getEquipStepState(piece);
    return piece;
}

// ---- a piece's improved state

static BagUnit steppedUp(BagUnit unit, const std::optional<BagUnit>& material) {
    if (unit.step >= lastStepOf(unit)) return unit;
    // The step rises by at least one, or straight to the material's step, and the higher strength
    // is kept. Step 3 with strength 4 and a material of step 5 with strength 2 give step 5 with
    // strength 4.
    unit.step = std::max(unit.step + 1, material ? material->step : 0);
    unit.strength = std::max(unit.strength, material ? material->strength : 0);
    return unit;
}

static BagUnit strengthened(BagUnit unit) {
    // At the limit of its step, a piece can only gain strength together with a step: if step 3
    // allows strength 3, the next state is strength 4 at step 4.
    bool needsStep = isFullyStrengthened(unit);
    if (needsStep && unit.strength >= lastStepOf(unit)) return unit;  // strength never exceeds the step
    ++unit.strength;
    if (needsStep) ++unit.step;
    return unit;
}

static BagUnit refined(BagUnit unit) {
    bool needsStep = unit.refinement_lv >= Item::getEquipRefinementMaxLvByStep(unit.step);
    // At the last step with full refining there is nothing further to show, so the piece comes
    // back unchanged. Below that, a full piece gains a step along with the level.
    if (needsStep && unit.step >= lastStepOf(unit)) return unit;
    ++unit.refinement_lv;
    if (needsStep) ++unit.step;
    return unit;
}

// If the tables have no row for the improved piece, the current row stays.
static LinePieceView viewAs(LinePieceView piece, const BagUnit& unit, BagType bagType) {
    // The view is a copy of the current one, so material, refineState and stepState still describe
    // the piece as it is now, even in the views of its improvements.
    piece.unit = unit;
    if (auto* strength = Item::getEquipUpgradeExpAttr(unit.itemTId, unit.strength)) piece.attr = strength;
    if (auto* refinement = Item::getEquipRefinementAttr(unit.step, unit.refinement_lv))
        piece.refinementAttrConfig = refinement;
    piece.cache = Item::getOtherEquipCache(unit, bagType);
    return piece;
}

LinePieceViews combinationData(const LinePieceView& piece, BagType bagType) {
    // The order has to match the enum that indexes LinePieceViews. Each improvement starts from
    // the current piece; they don't build on one another.
    return {viewAs(piece, piece.unit, bagType), viewAs(piece, steppedUp(piece.unit, piece.material), bagType),
            viewAs(piece, strengthened(piece.unit), bagType), viewAs(piece, refined(piece.unit), bagType)};
}

std::map<int, LinePieceViews> getEquipDataByBagType(BagType bagType) {
    std::map<int, LinePieceViews> places;
    // Only occupied slots get an entry, so a caller has to expect missing keys.
    for (const auto& [place, worn] : Bag::getBagByType(bagType)) {
        places[place] = combinationData(getTargetEquipData(worn, bagType), bagType);
    }
    return places;
}

}
