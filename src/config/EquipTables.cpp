/*
 * Finds equipment rows by a pair of numbers, such as item and strength. The getters hand their
 * table and two key fields to rowsWith, which groups the rows in a map of maps and returns the
 * inner map for the first number; rowAt then picks the row by the second. The maps hold pointers
 * into the tables, so the tables' rows must stay where they are.
 */
#include "config/EquipTables.h"

#include "core/Kept.h"

namespace {

// A table's rows by two of their fields. If two rows have the same pair, the later one counts.
template <class Row> struct PairIndex {
    std::map<int, Item::RowsByNumber<Row>> rows;
    Item::RowsByNumber<Row> none;
};

template <class Row>
const Item::RowsByNumber<Row>& rowsWith(const Table<Row>& table, int Row::* first, int Row::* second, int wanted) {
    // PairIndex<Row> doesn't record its table or fields; in this file each row type goes with one
    // table and one pair.
    const auto& index = kept<PairIndex<Row>>([&] {
        PairIndex<Row> made;
        for (const Row& row : table.rows()) made.rows[row.*first][row.*second] = &row;
        return made;
    });
    auto* found = findIn(index.rows, wanted);
    // `none` belongs to the index, so a miss doesn't return a reference to a temporary.
    return found ? *found : index.none;
}

template <class Row> const Row* rowAt(const Item::RowsByNumber<Row>& rows, int number) { return findIn(rows, number); }

}

const EquipAttribRow* Item::getEquipAttr(int itemTId, int strength) {
    using Row = EquipAttribRow;
    return rowAt(rowsWith(conf::equip_attrib_data(), &Row::tid, &Row::strengthlv, itemTId), strength);
}

const EquipColorRow* Item::getEquipColorRow(int step, int strength) {
    using Row = EquipColorRow;
    // With step 5, strength 8 finds the row (5, 5), and strength 3 finds (5, 3).
    return rowAt(rowsWith(conf::equip_color_data(), &Row::step, &Row::strength_lv, step), std::min(step, strength));
}

const Item::RowsByNumber<ItemUpgradeExpRow>& Item::getEquipUpgradeExp(int itemTId) {
    return rowsWith(conf::item_upgrade_exp_config(), &ItemUpgradeExpRow::item_id, &ItemUpgradeExpRow::level, itemTId);
}

const ItemUpgradeExpRow* Item::getEquipUpgradeExpAttr(int itemTId, int level) {
    return rowAt(getEquipUpgradeExp(itemTId), level);
}

const Item::RowsByNumber<ItemUpgradeRow>& Item::getEquipUpgrade(int itemTId) {
    return rowsWith(conf::item_upgrade_config(), &ItemUpgradeRow::item_id, &ItemUpgradeRow::step, itemTId);
}

const ItemUpgradeRow* Item::getEquipUpgradeAttr(int itemTId, int step) { return rowAt(getEquipUpgrade(itemTId), step); }

const Item::RowsByNumber<ItemRefinementRow>& Item::getMountEquipRefinementConfig(int step) {
    return rowsWith(conf::item_refinement_cfg(), &ItemRefinementRow::step, &ItemRefinementRow::refinement_lv, step);
}

const ItemRefinementRow* Item::getEquipRefinementAttr(int step, int level) {
    return rowAt(getMountEquipRefinementConfig(step), level);
}

std::int64_t Item::getEquipRefineExpByStep(int step, int level) {
    const ItemRefinementRow* row = getEquipRefinementAttr(step, level);
    return row ? row->exp : 0;
}

int Item::getEquipRefinementMaxLvByStep(int step) {
    int level = -1;
    while (getEquipRefinementAttr(step, level + 1)) ++level;
    return level;
}
