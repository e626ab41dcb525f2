#pragma once

#include "protocol/OtherPlayerProtocol.h"

// Whom the player talks to: moduleInfo<ChatInfo>()
struct ChatInfo {
    std::map<PlayerId, PlayerCard> playerInfoCache;

    void addPlayerInfoCache(const PlayerCard& card) { playerInfoCache[card.playerId] = card; }
};
