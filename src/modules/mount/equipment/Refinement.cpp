/*
 * Answers the questions about refining from the item tables and keeps no state. need builds on
 * nextLevel, and siftMaterialItem takes a missing amount such as RefineBar::missing derives from
 * need.
 */
#include "modules/mount/equipment/Refinement.h"

#include "config/EquipTables.h"
#include "modules/mount/LineEquip.h"

namespace Refinement {

static bool isBound(const BagUnit& piece) { return piece.isBind != ITEM_NO_BING_KEY; }

bool isAtCap(Level level) { return level.refineLv >= Item::getEquipRefinementMaxLvByStep(level.step); }

// Levels go on counting across steps: if step 2 ends at level 10, {2, 9} leads to {2, 10}, and {2,
// 10} leads to {3, 11}.
std::optional<Level> nextLevel(Level level, int maxStep) {
    if (!isAtCap(level)) return Level{level.step, level.refineLv + 1};
    if (level.step < maxStep) return Level{level.step + 1, level.refineLv + 1};
    return {};
}

std::optional<std::int64_t> need(Level level, int maxStep) {
    Level target = nextLevel(level, maxStep).value_or(level);
    const ItemRefinementRow* row = Item::getEquipRefinementAttr(target.step, target.refineLv);
    return row ? std::optional(row->upgrade_exp) : std::nullopt;
}

std::int64_t materialExp(const BagUnit& piece) {
    return Item::getEquipRefineExpByStep(piece.step, piece.refinement_lv);
}

std::vector<BagUnit> materialsOf(const MountKind& kind, int place) {
    std::vector<BagUnit> pieces = Mount::getMountEquipItems(kind.bagType, place);
    // false sorts before true, so !isBound puts bound pieces first.
    std::ranges::stable_sort(pieces, {}, [](const BagUnit& piece) { return std::pair(-piece.step, !isBound(piece)); });
    return pieces;
}

Choice siftMaterialItem(std::vector<BagUnit> materials, int wornStep, std::int64_t missing) {
    if (missing == 0) return {Outcome::NO_NEED};
    if (materials.empty()) return {Outcome::NO_HAVE};
    std::ranges::stable_sort(materials, {},
                             [](const BagUnit& piece) { return std::pair(piece.step, !isBound(piece)); });
    Choice choice{Outcome::NO_REQUIRE};
    for (const BagUnit& piece : materials) {
        // With a worn step of 5, bound pieces up to step 4 and sellable ones up to step 3 pass.
        if (piece.step >= (isBound(piece) ? wornStep : wornStep - 1)) continue;
        choice.outcome = Outcome::HAVE;
        choice.pieces.push_back(piece);
        // The last piece may give too much: if 100 is missing, two pieces of 60 are taken.
        missing -= materialExp(piece);
        if (missing <= 0) break;
    }
    return choice;
}

}
