#pragma once

#include "core/managers/UIDefine.h"

SCREEN(GuildDupUI);  // the lobby of the guild's dungeon, with its gifts; in modules/dupPages
