#pragma once
// Compares the growth lines' equipment in the main bag with the worn pieces. A piece of the same or a higher step is
// better if its step, strength or refinement is higher. A piece that is higher in nothing is material for refining the
// worn one. Pieces of a lower step with more strength or refinement are neither: the player decides.

#include "modules/mount/MountDefine.h"

#include <optional>

struct ItemRow;

namespace Mount {

// Container -> place -> better pieces. Of equal pieces only the first is listed.
using Candidates = std::map<BagType, std::map<int, std::vector<BagUnit>>>;

struct MountEquipItems {
    std::vector<BagUnit> list;  // material, the highest step first
    Candidates candidates;      // better pieces than the worn ones
};
// The pieces for one container or place, or for all; the highest step first.
std::vector<BagUnit> getMountEquipItems(std::optional<BagType> container = {}, std::optional<int> slot = {});
MountEquipItems sortedEquip(std::optional<BagType> container = {}, std::optional<int> slot = {});
// Is the piece material? If it isn't, and is better than the worn one, it is added to `candidates`.
bool checkMaterial(BagType container, int slot, const BagUnit& unit, Candidates& candidates);

// For a piece that replaces the worn one: it takes over the better refinement. A lower step couldn't hold it.
void takeOverRefinement(BagUnit& worn, BagUnit& piece);
void useRefinementExp(BagUnit& piece);  // raises the refinement as far as its experience and the step allow
// Is the piece the better one in the worn one's place, where it has its refinement?
bool isStronger(const BagUnit& piece, const BagUnit& worn);

// The state of the slot for this kind of item. NONE for template 0.
MOUNT_EQUIP_STATE getMountEquipStateByItemTId(int itemTId);
bool hasMountEquipUse(int itemTId);  // the state is neither NONE nor NORMAL

void openLineOf(const ItemRow& item);
void openRefiningOf(const ItemRow& item);  // opens the refining page, with its slot selected

}
