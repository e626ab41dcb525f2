/*
 * Computes what the forge pages show for a worn piece: its refining slots, its stone holes, its
 * main attribute, and which piece to select first. The configuration, the bag and the piece's own
 * data are joined into RefineSlot and StoneHole, small values that can then answer questions
 * without another lookup. They are snapshots and must be fetched again after a change. The one
 * thing remembered here is the set of opened refining slots, which grows while slots are being
 * queried.
 */
#include "modules/equip/EquipInfo.h"

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Kept.h"
#include "modules/dup/DupInfo.h"
#include "modules/item/Stones.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

using EquipDefine::StoneState;

// ---- refining

static std::int64_t progressAt(EquipDefine::RefineGate gate) {
    // The result must be in the unit of refineRequirementOf for the same gate: a floor's dungeon
    // id, a VIP level or a player level.
    switch (gate) {
    case EquipDefine::RefineGate::tower: return kept<DupInfo>().stressDupIfo.maxPassNum;
    case EquipDefine::RefineGate::vip: return master().attributes().vip;
    default: return master().attributes().level;
    }
}

bool EquipInfo::getRefineSlotState(int slot) {
    bool isMet = progressAt(EquipDefine::refineGateOf(slot)) >= EquipDefine::refineRequirementOf(slot);
    // Asking has a side effect: a slot found open is recorded, and later answers come from the set
    // even if the value drops below the requirement. Replacing the EquipInfo object clears the
    // record.
    if (isMet) openRefineSlots_.insert(slot);
    return openRefineSlots_.contains(slot);
}

RefineSlot EquipInfo::getRefineSlot(const BagUnit& piece, int slot) {
    // Slots count from 1 and rows from 0, so the table must list its rows in the order of the
    // slots.
    const EquipRefineRow& row = conf::equip_refine_cfg().rows().at(std::size_t(slot - 1));
    const ItemRow* item = conf::item_data().find(piece.itemTId);
    // A slot that was never refined has no entry in the piece and counts as 0.
    auto* refined = findIn(piece.refine, slot, &RefineLevel::refineType);
    return {.row = &row,
            .isOpen = getRefineSlotState(slot),
            .count = refined ? refined->refineCnt : 0,
            .gradeCap = row.capOfRank(item ? item->diff : 0),
            .material = Bag::getCntByItemTId(row.id)};
}

bool RefineSlot::isBeforeBreakthrough() const {
    // True if the next refinement is a breakthrough: with one at 10, a count of 9 gives true. An
    // unrefined slot and one at the top cap give false.
    return count > 0 && count < row->topCap() && row->breakthroughAt(count + 1);
}

int RefineSlot::shownCap() const {
    // Takes the first limit above the count, so the limits must ascend: with 10, 20 and 30, a
    // count of 10 gives 20. Beyond the last limit, the cap of the piece's grade is shown.
    auto* next = findIf(row->blue_times, [this](int cap) { return cap > count; });
    return next ? *next : gradeCap;
}

// ---- stones

bool StoneHole::hasWork() const {
    return state == StoneState::CAN_INLAY || state == StoneState::CAN_CHANGE || state == StoneState::LEVEL_UP;
}

static StoneHole emptyHole(int hole) {
    Bag::Units stones = Bag::getItemByTypeAndSubType(STONE, hole);
    if (stones.empty()) return {.state = StoneState::NO_MATERIAL, .canBuy = true};
    // Within a hole, a higher id means a higher level (see stoneOf): 8010005 wins over 8010003.
    int best = std::ranges::max(stones, {}, &BagUnit::itemTId)->itemTId;
    return {.state = StoneState::CAN_INLAY, .itemId = Bag::getItemByItemTId(best)->itemId};
}

static StoneHole filledHole(int hole, int stoneTId) {
    const StoneRow* stone = Item::getStoneAttr(stoneTId);
    // An unknown stone or one of the highest level leaves nothing to do, so the hole stays NORMAL.
    if (!stone || stone->next_tid == 0) return {.stoneTId = stoneTId};
    // Swapping comes before levelling up. If a level takes 3 stones, 2 in the bag are enough.
    Item::BestStone best = Item::getBestStone(stoneTId, hole);
    if (best.itemId != 0) return {StoneState::CAN_CHANGE, stoneTId, best.itemId};
    // the inlaid stone is material, too
    if (best.count + 1 >= stone->material_num) return {StoneState::LEVEL_UP, stoneTId};
    // Buying is offered for inlaid stones of level 1 and 2.
    return {.stoneTId = stoneTId, .canBuy = stone->lvl < EquipDefine::MAX_STONE_LV_CAN_BUY};
}

std::array<StoneHole, 3> EquipInfo::getEquipInlayDataByEquipIndex(int pos) {
    std::array<StoneHole, 3> holes;
    const BagUnit* piece = Bag::getItemByPos(BagType::EQUIP, pos);
    // Without a piece, or where its stone list is shorter than three, holes keep their default
    // state NORMAL.
    for (std::size_t i = 0; piece && i < std::min(holes.size(), piece->stone.size()); ++i) {
        // The value is either one of the two markers or the id of the inlaid stone.
        int hole = int(i) + 1, value = piece->stone[i];
        if (value == STONE_HOLE_LOCKED) holes[i].state = StoneState::LOCK;
        else holes[i] = value == STONE_HOLE_EMPTY ? emptyHole(hole) : filledHole(hole, value);
    }
    return holes;
}

// ---- the first selection

static std::optional<int> firstWorn(const Call<bool(const BagUnit&)>& passes) {
    // No value if nothing passes, so that callers can try another condition or fall back to place
    // 1.
    for (const auto& [pos, piece] : Bag::getBagByType(BagType::EQUIP)) {
        if (passes(piece)) return pos;
    }
    return {};
}

// The piece that can be strengthened at the lowest cost.
int EquipInfo::getFirstCanStrengthIndex() {
    int first = 1;
    std::optional<std::int64_t> min;
    for (const auto& [pos, piece] : Bag::getBagByType(BagType::EQUIP)) {
        std::int64_t cost = EquipInterface::getRoleEquipStrengthConsume(piece.strength).consumeCnt;
        // Equal costs keep the earlier piece: of costs 30, 20 and 20, the second is chosen. If no
        // piece qualifies, the result stays 1.
        if (!EquipInterface::checkEquipCanStrengthByPos(pos) || (min && *min <= cost)) continue;
        min = cost;
        first = pos;
    }
    return first;
}

int EquipInfo::getFirstCanInlayIndex() {
    return firstWorn([](const BagUnit& piece) { return Item::checkEquipStone(piece.pos).any; }).value_or(1);
}

int EquipInfo::getFirstCanStepIndex() {
    auto canStep = [](const BagUnit& piece) { return EquipInterface::checkEquipCanStepByPos(piece.pos); };
    auto wantsMaterials = [](const BagUnit& piece) {
        const EquipStepRow* row = conf::equip_step_cfg().find(piece.itemTId);
        return row && !row->material_list.empty();
    };
    auto hasNoSteps = [](const BagUnit& piece) { return !conf::equip_step_cfg().find(piece.itemTId); };
    // Prefers a piece that can step up now, then one that still lacks materials, then one outside
    // the step table. Pieces whose row lists no materials are passed over.
    if (auto pos = firstWorn(canStep)) return *pos;
    if (auto pos = firstWorn(wantsMaterials)) return *pos;
    return firstWorn(hasNoSteps).value_or(1);
}

// ---- values

EquipAttribute EquipInfo::getAttrByDetail(const EquipDetail& detail) {
    if (detail.baseAttr.empty()) return {};
    // The first base attribute is the main one; bonuses with another key are ignored. A base of
    // 100 with 20 from strength and 15 from a stone of the same key gives 135.
    EquipAttribute total = detail.baseAttr[0];
    auto add = [&total](const auto& attributes) {
        for (auto [key, value] : attributes) {
            if (key == total.key) total.value += value;
        }
    };
    add(detail.strengthAttr);
    for (const RefineDetail& refining : detail.refineAttr) add(refining.refineAttr);
    for (int stoneTId : detail.stone) {
        if (const StoneRow* stone = Item::getStoneAttr(stoneTId)) add(stone->attrib);
    }
    return total;
}
