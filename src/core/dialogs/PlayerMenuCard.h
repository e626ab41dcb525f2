#pragma once
// The card at the top of another player's menu. If that player's level isn't known, `ask` requests it from the server;
// pass the answer to tellPlayerMenu().

#include "platform/base/Call.h"
#include "protocol/Ids.h"

struct PlayerMenuData;

void onPlayerUnknown(Call<void(PlayerId)> ask);
void tellPlayerMenu(const PlayerMenuData& data);  // with id, level, guild and head
