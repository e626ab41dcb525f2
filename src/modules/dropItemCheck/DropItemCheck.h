#pragma once

#include "core/managers/UIDefine.h"

#include <cstdint>
#include <map>

// How many of each item have dropped while the player fought by himself.
struct DropItemCheckInfo {
    std::map<int, std::int64_t> dropItemList;  // by item template
};

SCREEN(DropItemCheckUI);
