#pragma once
// The pieces of growth lines that lie in the main bag, against the one that is worn in their place: a piece of its step
// or a higher one is better if its step, strength or refinement is higher. One that is higher in nothing is material to
// refine the worn one with. What remains, of a lower step but with more strength, is for the player to judge.

#include "modules/mount/MountDefine.h"

#include <optional>

struct ItemRow;

namespace Mount {

// Container -> place -> the better pieces, of equal ones only the first.
using Candidates = std::map<BagType, std::map<int, std::vector<BagUnit>>>;

struct MountEquipItems {
    std::vector<BagUnit> list;  // the highest step first
    Candidates candidates;
};
// Of one container or of all, and of one place or of all. With `split` the list has only the material.
MountEquipItems getMountEquipItems(std::optional<BagType> container = {}, std::optional<int> slot = {},
                                   bool split = false);
bool checkMaterial(BagType container, int slot, const BagUnit& unit, Candidates& candidates);  // else it joins them

MOUNT_EQUIP_STATE getMountEquipStateByItemTId(int itemTId);  // what can be done for its place; NONE for template 0
bool hasMountEquipUse(int itemTId);                          // that is to wear, to step up or to refine

// The page of the line that wears such a piece, and that which refines the worn one; both at its place.
void openLineOf(const ItemRow& item);
void openRefiningOf(const ItemRow& item);

}
