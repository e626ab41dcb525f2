#pragma once
// How many of each item monsters have dropped today. The last line of the quest list opens the screen.

#include "core/managers/UIDefine.h"

#include <cstdint>
#include <map>

namespace Event {
struct DropItemUpdate {};  // a count has changed
}

SCREEN(DropItemCheckUI);

struct DropItemCheckInfo {
    std::map<int, std::int64_t> dropItemList;  // by item template
};
