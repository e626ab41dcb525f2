#pragma once
// Finds rows of the equipment tables by two keys. nullptr or empty: no such row.

#include "config/EquipRow.h"

#include <map>

namespace Item {

template <class Row> using RowsByNumber = std::map<int, const Row*>;

const EquipAttribRow* getEquipAttr(int itemTId, int strength);
inline const StoneRow* getStoneAttr(int itemTId) { return conf::stone_data().find(itemTId); }

const EquipColorRow* getEquipColorRow(int step, int strength);  // a strength above `step` counts as `step`
const ItemUpgradeExpRow* getEquipUpgradeExpAttr(int itemTId, int level);
const RowsByNumber<ItemUpgradeExpRow>& getEquipUpgradeExp(int itemTId);  // by level
const ItemUpgradeRow* getEquipUpgradeAttr(int itemTId, int step);
const RowsByNumber<ItemUpgradeRow>& getEquipUpgrade(int itemTId);  // by step

const ItemRefinementRow* getEquipRefinementAttr(int step, int level);
const RowsByNumber<ItemRefinementRow>& getMountEquipRefinementConfig(int step);  // of all growth lines, by level
std::int64_t getEquipRefineExpByStep(int step, int level);                       // 0 without a row
int getEquipRefinementMaxLvByStep(int step);  // the last level before a gap in the rows; -1: there is no level 0

}
