#pragma once
// Told at most twice a second, with all that has changed of the main player's record since the last time:
//     if (update.changed(&PlayerData::level)) ...

#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

#include <set>

namespace Event {
struct PlayerDataUpdate {
    std::set<AttrKey> data;             // each key that the server sent, also of values that stayed the same
    PlayerData before;

    template <class T> bool changed(T PlayerData::*field) const {
        return before.*field != master().attributes().*field;
    }
};

struct RefreshPlayerExp { std::int64_t gain; int source; };     // experience without a bonus
}

// A value that came in a packet of a feature's own: it counts, and is told, like those of the record.
void updatePlayerData(AttrKey key, std::int64_t value);
