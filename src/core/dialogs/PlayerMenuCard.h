#pragma once
// The card at the top of the menu on another player. Who opens the menu without his level is told it a moment later:
// `ask` sends for it, and the answer goes to tellPlayerMenu.

#include "core/dialogs/PlayerMenuUI.h"

void whoIsInMenu(Call<void(PlayerId)> ask);
void tellPlayerMenu(const PlayerMenuData& told);  // his id, level, guild and head
