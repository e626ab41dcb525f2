#pragma once
// A worn piece gains experience from other pieces for its place. Its step limits the level.

#include "modules/mount/MountDefine.h"

#include <optional>

namespace Refinement {

struct Level {
    int step = 1, refineLv = 0;
    bool operator==(const Level&) const = default;
};

bool isAtCap(Level level);
// After a step's last level comes the next step, up to `maxStep`. nullopt: it is the last level.
std::optional<Level> nextLevel(Level level, int maxStep);
// The experience for the next level, or for the last one if it is reached
std::optional<std::int64_t> need(Level level, int maxStep);
std::int64_t materialExp(const BagUnit& piece);

// The pieces in the bag for a line's place, highest steps first; within a step, bound ones first.
std::vector<BagUnit> materialsOf(const MountKind& kind, int place);

enum class Outcome { HAVE, NO_HAVE, NO_NEED, NO_REQUIRE };  // NO_REQUIRE: none of the pieces may be used
struct Choice {
    Outcome outcome;
    std::vector<BagUnit> pieces = {};
};
// The pieces that one press uses: the cheapest, until they give the missing experience. Pieces of the worn one's step
// or above are never used, nor sellable ones of the step below.
Choice siftMaterialItem(std::vector<BagUnit> materials, int wornStep, std::int64_t missing);

}
