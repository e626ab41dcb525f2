#pragma once
// The card at the top of the menu on another player. Who opens the menu without his level is told it a moment later:
// `ask` sends for it, and the answer goes to tellPlayerMenu.

#include "platform/base/Call.h"
#include "protocol/Ids.h"

struct PlayerMenuData;

void whoIsInMenu(Call<void(PlayerId)> ask);
void tellPlayerMenu(const PlayerMenuData& told);  // his id, level, guild and head
