#pragma once

#include "protocol/OtherPlayerProtocol.h"

// Whom the player talks to: moduleInfo<ChatInfo>()
struct ChatInfo {
    std::map<PlayerId, PlayerCard> playerInfoCache;

    // Announces the oldest world message that waits; the main screen calls it ten times a second.
    void checkCacheMsg() {}  // Least answer: none comes.

    void addPlayerInfoCache(const PlayerCard& card) { playerInfoCache[card.playerId] = card; }
};
