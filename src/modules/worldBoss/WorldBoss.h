#pragma once
// Bosses that a whole server fights.

#include "core/managers/UIManager.h"
#include "protocol/PlayerProtocol.h"

SCREEN(WorldBossTipsUI, SC_PLAYER_DEAD);  // for who falls on their maps
