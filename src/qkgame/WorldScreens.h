#pragma once
// The windows that the world closes when he sets out from them. Their features show them.

#include "core/managers/UIDefine.h"

#include <string>

SCREEN(DupUI, std::string pageName);  // Dup::ShowDupByType asks first whether he may

enum class MINI_MAP_TYPE;
SCREEN(MiniMapUI, MINI_MAP_TYPE showType);
