#pragma once

#include "modules/mount/MountDefine.h"
#include "modules/public/PublicDefine.h"
#include "protocol/RuneProtocol.h"

namespace RuneDefine {

// The growth line of each AttLine. Slots 1 and 2 belong to the first, 3 and 4 to the second, and so on.
constexpr MountType RUNE_LINES[] = {TYPE_ZQ, TYPE_FQ, TYPE_SB, TYPE_XY, TYPE_LC, TYPE_LW, TYPE_LQ};

constexpr bool isSlot(int pos) { return pos >= 1 && pos <= RUNE_SLOTS; }
constexpr AttLine lineOfSlot(int pos) { return AttLine((pos - 1) / 2); }
constexpr int firstOfPair(int pos) { return lineOfSlot(pos) * 2 + 1; }

}
