#pragma once
// Today's drops by item, except from bosses that don't respawn. The last line of the quest list opens the screen.

#include "core/Kept.h"
#include "core/managers/UIDefine.h"

#include <cstdint>
#include <map>

namespace Event {
struct DropItemUpdate {};
}

SCREEN(DropItemCheckUI);

struct DropItemCheckInfo : NewAtLogin {
    std::map<int, std::int64_t> dropItemList;  // by item template
};
