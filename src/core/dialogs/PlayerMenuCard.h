#pragma once
// The card at the top of another player's menu. setPlayerLevelRequest() sets the function that asks the server for his
// level if that is unknown; pass the answer to tellPlayerMenu().

#include "platform/base/Call.h"
#include "protocol/Ids.h"

struct PlayerMenuData;

void setPlayerLevelRequest(Call<void(PlayerId)> ask);
void tellPlayerMenu(const PlayerMenuData& data);  // with id, level, guild and head
