#pragma once
// The arithmetic of refining: a worn piece gains experience from other pieces of its place, up to a level that its step
// sets.

#include "modules/mount/MountDefine.h"

#include <optional>

namespace Refinement {

struct Level {
    int step = 1, refineLv = 0;
    bool operator==(const Level&) const = default;
};

bool isAtCap(Level level);
std::optional<Level> nextLevel(Level level, int maxStep);    // from the cap it takes a step too; none at the last one
std::optional<std::int64_t> need(Level level, int maxStep);  // of experience, to get there; none without a row
std::int64_t feedExp(const BagUnit& piece);

// The bag's pieces for a place of a line: the highest step first, and of equal ones the bound.
std::vector<BagUnit> materialsOf(const MountKind& kind, int place);

enum class Outcome { HAVE, NO_HAVE, NO_NEED, NO_REQUIRE };
struct Choice {
    Outcome outcome;
    std::vector<BagUnit> pieces = {};
};
// What one press feeds: the cheapest pieces, until they cover what is missing. It spares all of the worn piece's step
// and above, and those of the step below that could still be sold.
Choice siftMaterialItem(std::vector<BagUnit> materials, int wornStep, std::int64_t missing);

}
