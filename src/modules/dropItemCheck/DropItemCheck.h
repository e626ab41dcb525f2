#pragma once
// How many of each item have dropped while the player fought by himself. The last line of his quests opens the screen.

#include "core/managers/UIDefine.h"

#include <cstdint>
#include <map>

namespace Event {
struct DropItemUpdate {};  // one of the counts has changed
}

SCREEN(DropItemCheckUI);

struct DropItemCheckInfo {
    std::map<int, std::int64_t> dropItemList;  // by item template
};
