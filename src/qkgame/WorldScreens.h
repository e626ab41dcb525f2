#pragma once
// Windows that the worlds close, at a change of map or at a flight. Their features implement them.

#include "core/managers/UIDefine.h"

#include <string>

SCREEN(DupUI, std::string pageName);  // open it through Dup::ShowDupByType, which checks whether the player may open it

enum class MINI_MAP_TYPE;
SCREEN(MiniMapUI, MINI_MAP_TYPE showType);
