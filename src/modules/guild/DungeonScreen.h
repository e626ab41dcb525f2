#pragma once

#include "core/managers/UIDefine.h"

SCREEN(GuildDupUI);  // the lobby of the guild's dungeon, where the gifts are; modules/dupPages shows it
