/*
 * Works out from the bag whether worn equipment can be improved. checkEquipStone goes through the
 * holes of a worn piece and asks for each whether getBestStone finds a higher stone, or whether
 * the stones like the inlaid one are numerous enough. That number comes from checkStoneCnt, which
 * follows the chain of lower stones. getRoleEquipStepConsume stands apart and compares a step's
 * material list with the bag.
 */
#include "modules/item/Stones.h"

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "modules/master/Bag.h"

static int levelOfStone(int stoneTId) {
    const StoneRow* stone = Item::getStoneAttr(stoneTId);
    return stone ? stone->lvl : 0;
}

std::int64_t Item::checkStoneCnt(int hole, int stoneTId) {
    std::int64_t count = 0;
    for (const BagUnit* unit : Bag::getItemByTypeAndSubType(STONE, hole)) {
        if (unit->itemTId == stoneTId) count += unit->cnt;
    }
    // Each call moves to a strictly lower level, so the recursion ends even if rows of the table
    // point at each other. The test of material_num also protects the division.
    const StoneRow* stone = getStoneAttr(stoneTId);
    bool isMadeOfLower =
        stone && stone->material_num > 0 && stone->pre_tid > 0 && levelOfStone(stone->pre_tid) < stone->lvl;
    // Division drops the rest: with a material_num of 3, 2 stones and 7 of the one below give 2 +
    // 7 / 3 = 4.
    return isMadeOfLower ? count + checkStoneCnt(hole, stone->pre_tid) / stone->material_num : count;
}

Item::BestStone Item::getBestStone(int stoneTId, int hole) {
    BestStone best{.count = checkStoneCnt(hole, stoneTId)};
    int level = levelOfStone(stoneTId);
    for (const BagUnit* unit : Bag::getItemByTypeAndSubType(STONE, hole)) {
        // level rises with each find, so the highest stone wins: starting at 3, stones of 4 and 6
        // leave the 6.
        if (levelOfStone(unit->itemTId) <= level) continue;
        level = levelOfStone(unit->itemTId);
        best.itemId = Bag::getItemByItemTId(unit->itemTId)->itemId;
    }
    return best;
}

static bool canImproveHole(int hole, int inlaid) {
    if (inlaid == STONE_HOLE_LOCKED) return false;
    Item::BestStone best = Item::getBestStone(inlaid, hole);
    if (inlaid == STONE_HOLE_EMPTY) return best.itemId != 0;
    const StoneRow* stone = Item::getStoneAttr(inlaid);
    if (!stone || stone->next_tid == 0) return false;
    return best.itemId != 0 || best.count + 1 >= stone->material_num;  // the inlaid stone is material, too
}

Item::StoneChances Item::checkEquipStone(int pos) {
    StoneChances chances;
    const BagUnit* worn = Bag::getItemByPos(BagType::EQUIP, pos);
    // Holes count from 1 in the bag's subtypes but from 0 here. With nothing worn, all stay false.
    for (std::size_t i = 0; worn && i < std::min(worn->stone.size(), chances.holes.size()); ++i) {
        chances.holes[i] = canImproveHole(int(i) + 1, worn->stone[i]);
        chances.any = chances.any || chances.holes[i];
    }
    return chances;
}

std::optional<bool> Item::getRoleEquipStepConsume(int itemTId) {
    const EquipStepRow* row = conf::equip_step_cfg().find(itemTId);
    if (!row) return {};
    // An empty list gives true, because all_of holds for no elements.
    return std::ranges::all_of(row->material_list,
                               [](const EquipMaterial& need) { return Bag::getCntByItemTId(need.tid) >= need.num; });
}
